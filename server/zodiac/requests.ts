/*
 * Answers two requests of the zodiac event: one turns firecrackers into a random sign, the other
 * turns signs into rewards. Both handlers first call `openExchange`, which checks the event run
 * and opens the player's record within a `SaveChange`. They check what the player holds, write the
 * new counts to that record and collect a `ChangeItem` for each count that changed. `grant` then
 * takes the `SaveChange` and these items, and gives the account and the change for the reply.
 */
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type ChangeItem,
  ChangeItemSchema,
  EnActivityType,
  type NcExchangeBornPiece,
  NcExchangeBornPieceSchema,
  type NcReceiveBornReward,
  NcReceiveBornRewardSchema,
  NsExchangeBornPieceSchema,
  NsReceiveBornRewardSchema,
  type RewardItem,
  type YearsEveData,
  ZodiacDataSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { GameTables } from '../GameTables';
import { pick } from '../pick';
import { invalid, Refusal } from '../Refusal';
import { type HandlerResult, handle, type Request } from '../requests/Request';
import { grant } from '../save/grant';
import { SaveChange } from '../save/SaveChange';
import type { World } from '../World';

export const zodiac = [
  handle(NcExchangeBornPieceSchema, exchangeFirecrackers),
  handle(NcReceiveBornRewardSchema, exchangeSigns),
];

const EVENT = EnActivityType.ACTIVITY_TYPE_YEAR_EVE;
const FIRECRACKERS_PER_SIGN = 16;
/** In the table "zodiacGroups", this `groupId` marks the row with the reward for single signs. */
const SINGLE_SIGNS = '0';

/** Values of `itemType` in a `ChangeItem` of this event. */
enum ChangeType {
  Bangers = 1,
  Signs = 2,
}

/** Exchanges 16 firecrackers for a random sign of the zodiac. */
function exchangeFirecrackers({ account, body, tables, world, random }: Request<NcExchangeBornPiece>): HandlerResult {
  const exchange = openExchange(account, body.activityId, world);
  const { data } = exchange;
  const banger = data.banger ?? 0;
  // Exactly 16 are enough and leave 0, while 15 are refused.
  if (banger < FIRECRACKERS_PER_SIGN) throw invalid(`${banger} firecrackers are too few for a sign`);
  // The draw comes before the payment, so a draw without a result is refused while the record
  // still has its firecrackers.
  const sign = pick(tables.rows('zodiacs'), ({ factor }) => factor, random());
  if (!sign) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, 'there are no signs to draw');
  data.banger = banger - FIRECRACKERS_PER_SIGN;
  // `addSign` also writes the sign to the record. With 20 firecrackers, the first item has
  // `amount` 4 and `changeAmount` -16.
  const changes = [
    changeOf(body.activityId, ChangeType.Bangers, '', data.banger, -FIRECRACKERS_PER_SIGN),
    exchange.addSign(sign.id, 1),
  ];
  const { account: granted, change } = grant(account, exchange.change, undefined, changes);
  return { parts: [make(NsExchangeBornPieceSchema, { change })], account: granted };
}

/**
 * Exchanges signs of the zodiac for rewards. A complete group gives its own reward. A single sign gives the reward for
 * single signs, whichever sign it is.
 */
function exchangeSigns({ account, body, tables, world }: Request<NcReceiveBornReward>): HandlerResult {
  const { activityId, groupId, pieceIds } = body;
  const exchange = openExchange(account, activityId, world);
  // With a `groupId`, the group decides which signs are paid, and `pieceIds` is ignored.
  const { signs, goods } = groupId ? giftOfGroup(tables, groupId) : giftsOfSigns(tables, pieceIds);
  // Handles each distinct sign once, with the number of times it is offered. If a sign is offered
  // twice and the player holds 1, the count is 2 and the request is refused.
  const offered = [...new Set(signs)].map((sign) => {
    const count = signs.filter((each) => each === sign).length;
    if (exchange.held(sign) < count) throw invalid(`the player has fewer than ${count} signs ${sign}`);
    return exchange.addSign(sign, -count);
  });
  // Must come before `items` is spread below, since the spread copies only what is there at that
  // moment.
  for (const reward of goods) exchange.change.addReward(reward);
  const changes = [...offered, ...exchange.change.items];
  const { account: granted, change } = grant(account, exchange.change, undefined, changes);
  return { parts: [make(NsReceiveBornRewardSchema, { change })], account: granted };
}

interface Offer {
  readonly signs: readonly string[];
  readonly goods: readonly RewardItem[];
}

function giftOfGroup(tables: GameTables, id: string): Offer {
  const group = tables.row('zodiacGroups', id);
  // The row for single signs is refused as a group, because its `groupId` holds a marker and not a
  // sign that the player could hand over.
  if (!group?.groupId.length || group.groupId.includes(SINGLE_SIGNS)) throw invalid(`no group "${id}"`);
  return { signs: group.groupId, goods: tables.bundle(group.reward) ?? [] };
}

function giftsOfSigns(tables: GameTables, signs: readonly string[]): Offer {
  if (!signs.length) throw invalid('no sign is offered');
  const singleSigns = tables
    .rows('zodiacGroups')
    .find(({ groupId }) => groupId.length < 2 && groupId.includes(SINGLE_SIGNS));
  const goods = tables.bundle(singleSigns?.reward ?? '') ?? [];
  // Repeated signs count each time: at 15 energy per sign, two signs give 30. The copies leave the
  // rewards of the table unchanged.
  return { signs, goods: goods.map((reward) => ({ ...reward, amount: reward.amount * signs.length })) };
}

interface SignExchange {
  readonly change: SaveChange;
  readonly data: YearsEveData;
  held(sign: string): number;
  addSign(sign: string, count: number): ChangeItem;
}

/**
 * Returns the player's record of the zodiac event, and functions that change it. Throws if the record belongs to another
 * event run, if play has not started yet, or if the event is no longer visible.
 */
function openExchange(account: Account, activityId: string, { events, clock }: World): SignExchange {
  const now = clock.now();
  const run = events.find((event) => event.activityId === activityId && event.type === EVENT);
  // Compares with `endShowTime` and not `endTime`, so exchanges are still possible after the end
  // of play. The moment `startTime` is included, `endShowTime` is not.
  if (!run || now < run.startTime || now >= run.endShowTime)
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_END, `the zodiac event has no visible run "${activityId}"`);
  const change = new SaveChange(account.save.parts);
  const data = change.open('yearsEveData');
  if (data.activityId !== activityId)
    throw invalid(`the save contains event run "${data.activityId}", expected ${activityId}`);
  const held = (sign: string) => data.zodiacs.find(({ id }) => id === sign)?.count ?? 0;
  // Does not check for a negative result, so a caller that takes signs must compare with `held`
  // first.
  const addSign = (sign: string, count: number) => {
    const amount = held(sign) + count;
    const entry = make(ZodiacDataSchema, { id: sign, count: amount });
    // Keeps one entry for the sign and moves it to the end of the list. An entry whose count falls
    // to 0 stays.
    data.zodiacs = [...data.zodiacs.filter(({ id }) => id !== sign), entry];
    return changeOf(activityId, ChangeType.Signs, sign, amount, count);
  };
  return { change, data, held, addSign };
}

/**
 * `amount` is the count after the change, `changeAmount` is the difference, negative for what was
 * paid.
 */
const changeOf = (activityId: string, itemType: ChangeType, itemId: string, amount: number, changeAmount: number) =>
  make(ChangeItemSchema, { activityType: EVENT, activityId, itemType, itemId, amount, changeAmount });
