import { shuffle } from '#framework/utils/lists';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  EnRewardGetType,
  type NcGetFriendInviteReward,
  NcGetFriendInviteRewardSchema,
  NsFriendInviteDataSchema,
  NsGetFriendInviteRewardSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { AccountStore } from '../accounts/AccountStore';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { type Handler, type HandlerResult, handle, type Request } from '../requests/Request';
import { grantRewards } from '../save/grant';

export const invites: [EnMid, Handler][] = [
  [EnMid.MID_NC_FRIEND_INVITE_DATA, inviteData],
  handle(NcGetFriendInviteRewardSchema, claimMilestone),
];

const claimOf = (id: string): string => `invite:${id}`;
const finished = (id: string) => ({ id, rewardStatus: EnRewardGetType.REWARD_GET_TYPE_Finish });

/** Returns the account of a new player, with the uid of the player who has invited them. */
export const withInviter = (newcomer: Account, { uid }: Account): Account => ({
  ...newcomer,
  social: { ...newcomer.social, invitedBy: uid },
});

/**
 * Counts an invited player at their first request. A login alone is not enough: if the page repeats a failed login, it
 * creates another account.
 */
export function countGuest(newcomer: Account, accounts: AccountStore): void {
  const { invitedBy, ...social } = newcomer.social;
  if (!invitedBy) return;
  const inviter = accounts.find(invitedBy);
  const isGone = (guest: string) => !accounts.find(guest) && !accounts.isDamaged(guest);
  void accounts.keep({ ...newcomer, social }, inviter && withGuest(inviter, newcomer.uid, isGone));
}

/**
 * Adds an invited player to the inviter's list.
 * If a player in the list has deleted their account, the new player replaces them. So a player who returns with a new
 * account is not counted twice.
 */
function withGuest(inviter: Account, guest: string, isGone: (uid: string) => boolean): Account {
  const { social } = inviter;
  // The invited player may be in the list already if the server crashed before it stored the new player.
  if (social.guests.includes(guest)) return inviter;
  const free = social.guests.findIndex(isGone);
  const guests = free < 0 ? [...social.guests, guest] : social.guests.with(free, guest);
  return { ...inviter, social: { ...social, guests } };
}

function inviteData({ account, tables, random }: Request): HandlerResult {
  const claimed = tables.rows('friendInvites').filter(({ id }) => isGranted(account, claimOf(id)));
  const list = shuffle(claimed, random).map(({ id }) => finished(id));
  return { parts: [make(NsFriendInviteDataSchema, { inviteCount: account.social.guests.length, list })] };
}

/** Grants the reward for a number of invited players. */
function claimMilestone({ account, body, tables }: Request<NcGetFriendInviteReward>): HandlerResult {
  const [id = '', ...others] = body.id;
  const row = tables.row('friendInvites', id);
  const rewards = row && tables.bundle(row.inviteReward);
  if (!rewards || others.length > 0)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `expected one milestone, got "${body.id.join()}"`);
  if (isGranted(account, claimOf(id)))
    throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claimOf(id)} was claimed before`);
  if (account.social.guests.length < row.count)
    throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `${row.count} invited players are needed for ${claimOf(id)}`);

  const { account: granted, change } = grantRewards(account, rewards, claimOf(id));
  return { parts: [make(NsGetFriendInviteRewardSchema, { change, list: [finished(id)] })], account: granted };
}
