import { randomBytes } from 'node:crypto';
import { shuffle } from '#framework/utils/lists';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type ChangeItem,
  ChangeItemSchema,
  EnActivityType,
  type JigsawBlock,
  EnJigsawExchangeType as List,
  type NcGetJigsawExchangeRecord,
  NcGetJigsawExchangeRecordSchema,
  type NcGiveJigsaw,
  NcGiveJigsawSchema,
  type NcJigsawProbGroup,
  NcJigsawProbGroupSchema,
  type NcReceiveJigsaw,
  NcReceiveJigsawSchema,
  type NcSearchReceiveJigsaw,
  NcSearchReceiveJigsawSchema,
  NsGetJigsawExchangeRecordSchema,
  NsGiveJigsawSchema,
  NsJigsawProbGroupSchema,
  NsReceiveJigsawSchema,
  NsSearchReceiveJigsawSchema,
  UserActivityDataSchema,
} from '#schema/pb';
import type { Account, JigsawGift } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { claimOf } from '../gifts/claimOf';
import { GiftBook, giverDeleted, MAX_GIFTS } from '../gifts/GiftBook';
import { invalid, Refusal } from '../Refusal';
import { type HandlerResult, handle, type Request } from '../requests/Request';
import { grant } from '../save/grant';
import { SaveChange } from '../save/SaveChange';
import type { World } from '../World';

/* Requests of the jigsaw event: the odds of its boxes, and pieces that players give each other through links. */

export const jigsaws = [
  handle(NcJigsawProbGroupSchema, chooseGroup),
  handle(NcGiveJigsawSchema, givePiece),
  handle(NcSearchReceiveJigsawSchema, findPiece),
  handle(NcReceiveJigsawSchema, receivePiece),
  handle(NcGetJigsawExchangeRecordSchema, listPieces),
];

/**
 * A gift's id consists of the giver's uid, a secret, and the id of the event run. These are the lengths of the uid and
 * the secret.
 */
const [UID_LENGTH, SECRET_LENGTH] = [9, 7];

const giftBook = new GiftBook<JigsawGift>(
  { of: ({ jigsawGifts }) => jigsawGifts, with: (account, jigsawGifts) => ({ ...account, jigsawGifts }) },
  { of: ({ jigsawsTaken }) => jigsawsTaken, with: (account, jigsawsTaken) => ({ ...account, jigsawsTaken }) },
);

/** Chooses the odds of the boxes. A player has the same odds during the whole event run. */
function chooseGroup({ account, body, tables, world }: Request<NcJigsawProbGroup>): HandlerResult {
  const run = runningJigsaw(world, String(body.activityId));
  const groups = tables.rows('puzzleRules').map(({ group }) => group);
  const group = groups[(Number(account.uid) + Number(run)) % groups.length] ?? 0;
  return { parts: [make(NsJigsawProbGroupSchema, { group })] };
}

function givePiece({ account, body, world }: Request<NcGiveJigsaw>): HandlerResult {
  const run = runningJigsaw(world, body.activityId);
  const change = new SaveChange(account.save.parts);
  const block = piecesIn(change, run).find(({ point }) => point === body.jigsawId);
  const held = block?.value ?? 0;
  if (!body.jigsawId || !block || held < 1) throw invalid(`the player has no piece ${body.jigsawId}`);
  block.value = held - 1;

  const secret = randomBytes(SECRET_LENGTH).toString('hex').slice(0, SECRET_LENGTH);
  const recordId = `${account.uid.padStart(UID_LENGTH, '0')}${secret}${run}`;
  const gift: JigsawGift = { recordId, point: body.jigsawId, time: world.clock.now() };
  const gifts = [...withoutOldGifts(giftBook.given.of(account), run), gift];
  const given = grant(giftBook.given.with(account, gifts), change, undefined, [amountChange(run, block)]);
  return { parts: [make(NsGiveJigsawSchema, { recordId, change: given.change })], account: given.account };
}

function findPiece({ account, body, players, world }: Request<NcSearchReceiveJigsaw>): HandlerResult {
  const { recordId } = body;
  if (runOf(recordId) !== runningJigsaw(world, body.activityId)) {
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_END, `the event run of gift ${recordId} is over`);
  }
  const giver = giverOf(recordId, players);
  if (!giver) throw giverDeleted(recordId);
  const gift = giftBook.given.of(giver).find((each) => each.recordId === recordId);
  if (!gift) throw invalid(`no gift "${recordId}"`);
  // If the server has crashed before it stored the receiver, the gift is still free for this player.
  const isFree = !gift.takenBy || (gift.takenBy === account.uid && !isGranted(account, claimOf(recordId)));
  return { parts: [make(NsSearchReceiveJigsawSchema, { uid: giver.uid, status: !isFree })] };
}

function receivePiece({ account, body, players, world }: Request<NcReceiveJigsaw>): HandlerResult {
  const { recordId } = body;
  const run = runningJigsaw(world, body.activityId);
  if (runOf(recordId) !== run)
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_END, `the event run of gift ${recordId} is over`);
  const { gift, giver } = giftBook.findOpenGift(account, giverOf(recordId, players), recordId);
  const { point } = gift;
  const change = new SaveChange(account.save.parts);
  const pieces = piecesIn(change, run);
  let block = pieces.find((each) => each.point === point);
  if (!block) {
    block = make(UserActivityDataSchema, { jigsawData: { blocks: [{ point, value: 0 }] } }).jigsawData?.blocks[0];
    if (block) pieces.push(block);
  }
  if (!block) throw invalid(`piece ${point} cannot be added`);
  block.value = (block.value ?? 0) + 1;

  const receivedGift: JigsawGift = { recordId, point, time: world.clock.now(), takenBy: giver.uid };
  const received = grant(giftBook.withTaken(account, receivedGift), change, claimOf(recordId), [
    amountChange(run, block),
  ]);
  const part = make(NsReceiveJigsawSchema, { change: received.change });
  return { parts: [part], account: received.account, giver: giftBook.withReceiver(giver, recordId, account.uid) };
}

function listPieces({ account, body, players, random }: Request<NcGetJigsawExchangeRecord>): HandlerResult {
  const gifts = giftBook.list(account, body.exchangeType === List.JIGSAW_EXCHANGE_GIVE, players);
  const list = gifts
    .filter(({ gift }) => runOf(gift.recordId) === String(body.activityId))
    .map(({ gift, ...other }) => ({ recordId: gift.recordId, jigsawId: gift.point, ...other }));
  return { parts: [make(NsGetJigsawExchangeRecordSchema, { list: shuffle(list, random) })] };
}

/** Returns the id of the event run if it can be played now. Throws otherwise. */
function runningJigsaw({ events, clock }: World, run: string): string {
  const now = clock.now();
  const isPlayed = events.some(
    ({ type, activityId, startTime, endTime }) =>
      type === EnActivityType.ACTIVITY_TYPE_JIGSAW && activityId === run && startTime <= now && now < endTime,
  );
  if (!isPlayed) throw new Refusal(EnErrorCode.CODE_ACTIVITY_END, `the jigsaw event ${run} cannot be played now`);
  return run;
}

/** Returns the jigsaw pieces in the player's save. Throws if the save has no jigsaw data of this event run. */
function piecesIn(change: SaveChange, run: string) {
  const { jigsawData } = change.open('activityData');
  if (jigsawData?.activityId !== run) throw invalid(`the save contains no pieces of event run ${run}`);
  return jigsawData.blocks;
}

/**
 * Removes gifts of other event runs. If the list is still full, also removes the oldest taken gift, or throws if there
 * is none.
 */
function withoutOldGifts(gifts: readonly JigsawGift[], run: string): readonly JigsawGift[] {
  const kept = gifts.filter(({ recordId }) => runOf(recordId) === run);
  if (kept.length < MAX_GIFTS) return kept;
  const oldest = kept.find(({ takenBy }) => takenBy);
  if (!oldest) throw invalid('too many gifts have not been taken yet');
  return kept.filter((each) => each !== oldest);
}

const runOf = (recordId: string): string => recordId.slice(UID_LENGTH + SECRET_LENGTH);

const giverOf = (recordId: string, players: { find(uid: string): Account | undefined }): Account | undefined =>
  players.find(String(Number(recordId.slice(0, UID_LENGTH))));

/** Returns the new number of copies of a jigsaw piece, for the response. */
const amountChange = (activityId: string, { point: itemType = 0, value: amount = 0 }: JigsawBlock): ChangeItem =>
  make(ChangeItemSchema, { activityType: EnActivityType.ACTIVITY_TYPE_JIGSAW, activityId, itemType, amount });
