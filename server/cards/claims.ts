import { CardState } from '#cards/CardDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnUserResourceType,
  type NcCardMatchSattle,
  type NcReceiveCardGroupGatherReward,
  type NcReceiveCardUnlockReward,
  NsCardMatchSattleSchema,
  NsReceiveCardGroupGatherRewardSchema,
  NsReceiveCardUnlockRewardSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import type { GameTables } from '../GameTables';
import { invalid, Refusal } from '../Refusal';
import type { HandlerResult, Request } from '../requests/Request';
import { withGrant } from '../save/grant';
import { SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import { Albums, type Group, isComplete } from './Albums';
import { albumClaim } from './albumClaim';
import { runningSeason } from './season';

/** Grants energy for a card that is new in the album. */
export function claimCardEnergy({ account, body, tables }: Request<NcReceiveCardUnlockReward>): HandlerResult {
  const change = new SaveChange(account.save.parts);
  const albums = new Albums(change, tables);
  const card = albums.card(body.cardId);
  if (!card || card.state === CardState.LOCKED) throw invalid(`the player has no card "${body.cardId}"`);
  if (card.state === CardState.REWARD) throw claimedBefore(`card ${body.cardId}`);
  card.state = CardState.REWARD;
  albums.write(card.group);
  change.addResource(EnUserResourceType.RES_TYPE_POWER, card.row.powerReward);
  return grantChange(account, change, make(NsReceiveCardUnlockRewardSchema, { cardId: body.cardId }));
}

/** Grants the reward of a complete group of cards. The game marks the group as rewarded. */
export function claimGroup({ account, body, tables }: Request<NcReceiveCardGroupGatherReward>): HandlerResult {
  const change = new SaveChange(account.save.parts);
  const albums = new Albums(change, tables);
  const group = albums.groups.get(body.groupId);
  if (!group || !isComplete(group)) throw invalid(`the group "${body.groupId}" is not complete`);
  if (isRewarded(account, group) || isSettled(account, albums, group.album)) {
    throw claimedBefore(`group ${body.groupId}`);
  }
  addGroupReward(group, change, tables);
  const part = make(NsReceiveCardGroupGatherRewardSchema, { groupId: body.groupId });
  return grantChange(account, change, part, albumClaim(group.album, body.groupId));
}

/**
 * Ends the album of a card season: grants diamonds for cards, and the unclaimed rewards of complete groups. The game
 * marks the album as settled.
 */
export function settleSeasons({ account, body, tables, world }: Request<NcCardMatchSattle>): HandlerResult {
  const [matchId = '', ...others] = new Set(body.matchIds);
  if (others.length) throw invalid('seasons are settled one at a time');
  const change = new SaveChange(account.save.parts);
  const albums = new Albums(change, tables);
  if (!albums.savedAlbum(matchId) || matchId === runningSeason(world)?.activityParam) {
    throw invalid(`season "${matchId}" cannot be settled`);
  }
  if (isSettled(account, albums, matchId)) throw claimedBefore(`season ${matchId}`);
  const groups = albums.groupsOf(matchId);
  const diamonds = groups.reduce((sum, group) => sum + diamondsFor(group), 0);
  for (const group of groups)
    if (isComplete(group) && !isRewarded(account, group)) addGroupReward(group, change, tables);
  if (diamonds) change.addResource(EnUserResourceType.RES_TYPE_DIAMOND, diamonds);
  return grantChange(account, change, make(NsCardMatchSattleSchema, { matchIds: [matchId] }), albumClaim(matchId));
}

/** True if the album was settled, even if the game has not marked it yet. */
export const isSettled = (account: Account, albums: Albums, album: string): boolean =>
  albums.savedAlbum(album)?.isSettle === true || isGranted(account, albumClaim(album));

const isRewarded = (account: Account, group: Group): boolean =>
  group.isRewarded || isGranted(account, albumClaim(group.album, group.row.id));

/**
 * Diamonds for the cards of a group. One copy of each card is kept if the group is complete, otherwise all copies are
 * sold.
 */
function diamondsFor(group: Group): number {
  const kept = isComplete(group) ? 1 : 0;
  return group.cards.reduce((sum, { row, count }) => sum + Math.max(0, count - kept) * row.salePrice, 0);
}

function addGroupReward({ row }: Group, change: SaveChange, tables: GameTables): void {
  for (const reward of tables.bundle(row.rewardProp) ?? []) change.addReward(reward);
}

/** Stores a change of the save. The response contains the save, then `part`. */
export function grantChange(
  account: Request['account'],
  change: SaveChange,
  part: HandlerResult['parts'][number],
  claim?: string,
): HandlerResult {
  const done = withGrant(account, change.changedParts(), claim);
  return { parts: [servedSave(done), part], account: done };
}

const claimedBefore = (what: string): Refusal =>
  new Refusal(EnErrorCode.CODE_GOT_REWARD, `the reward of ${what} was claimed before`);
