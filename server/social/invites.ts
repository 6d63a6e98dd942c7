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
import { Refusal } from '../Refusal';
import { type Answer, type Handler, handle, type Request } from '../requests/Request';
import { isGranted } from '../save/applyUpload';
import { grantRewards } from '../save/grant';

export const invites: [EnMid, Handler][] = [
  [EnMid.MID_NC_FRIEND_INVITE_DATA, inviteData],
  handle(NcGetFriendInviteRewardSchema, claimMilestone),
];

const claimOf = (id: string): string => `invite:${id}`;
const finished = (id: string) => ({ id, rewardStatus: EnRewardGetType.REWARD_GET_TYPE_Finish });

/** Whoever opened a link of somebody who plays here. */
export const invited = (newcomer: Account, { uid }: Account): Account => ({
  ...newcomer,
  social: { ...newcomer.social, invitedBy: uid },
});

/**
 * Counts a newcomer as a guest as soon as he has said anything: a page that has given up its first login has begun another
 * account with the next.
 */
export function countGuest(newcomer: Account, accounts: AccountStore): void {
  const { invitedBy, ...social } = newcomer.social;
  if (!invitedBy) return;
  const host = accounts.find(invitedBy);
  const isGone = (guest: string) => !accounts.find(guest) && !accounts.isDamaged(guest);
  void accounts.keep({ ...newcomer, social }, host && withGuest(host, newcomer.uid, isGone));
}

/**
 * The inviter with one guest more. Only new accounts are guests, and each is one once: whoever deletes his and comes again
 * has his old place, so the guests never get fewer, and nobody is two of them.
 */
function withGuest(inviter: Account, guest: string, isGone: (uid: string) => boolean): Account {
  const { social } = inviter;
  // A crash may have kept the host's side alone.
  if (social.guests.includes(guest)) return inviter;
  const free = social.guests.findIndex(isGone);
  const guests = free < 0 ? [...social.guests, guest] : social.guests.with(free, guest);
  return { ...inviter, social: { ...social, guests } };
}

function inviteData({ account, tables }: Request): Answer {
  const claimed = tables.rows('friendInvites').filter(({ id }) => isGranted(account, claimOf(id)));
  const list = claimed.map(({ id }) => finished(id));
  return { parts: [make(NsFriendInviteDataSchema, { inviteCount: account.social.guests.length, list })] };
}

/** Pays a milestone that the player's guests have reached, once. */
function claimMilestone({ account, body, tables }: Request<NcGetFriendInviteReward>): Answer {
  const [id = '', ...others] = body.id;
  const row = tables.row('friendInvites', id);
  const rewards = row && tables.bundle(row.inviteReward);
  if (!rewards || others.length > 0)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `one milestone expected, got "${body.id.join()}"`);
  if (isGranted(account, claimOf(id))) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claimOf(id)} was paid`);
  if (account.social.guests.length < row.count)
    throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `${row.count} guests are needed for ${claimOf(id)}`);

  const { account: paid, change } = grantRewards(account, rewards, claimOf(id));
  return { parts: [make(NsGetFriendInviteRewardSchema, { change, list: [finished(id)] })], account: paid };
}
