/*
 * Checks which tracks of a pass a player owns and which event run a new track would belong to. No
 * server is needed: each account is built from encoded save parts and at most one paid order. A
 * track can be owned in two ways, by a mark in the pass record of the save or by a paid order, and
 * both count for the latest event run alone.
 */
import { expect, test } from 'vitest';
import { partNumber } from '#data/models/saveParts';
import { SaveNotes } from '#data/parts/SaveNotes';
import { encode, make } from '#schema/codec';
import {
  EnRewardType,
  PassCardDataSchema,
  RewardItemSchema,
  UserPassCardSchema,
  UserResourceDataSchema,
} from '#schema/pb';
import { noRecords, type Order } from '../accounts/Account';
import { ownsTrack, runNumber } from './passTracks';

const GARDEN = 26;
const [SILVER, GOLD, BOTH] = ['170007', '170008', '170024'];

/**
 * The pass records below contain no event type. These notes say that the runs "1" and "2" were
 * both of the garden event.
 */
const sendId = [...Object.assign(new SaveNotes(), { passTypes: { 1: GARDEN, 2: GARDEN } }).write()];
const resources = make(UserResourceDataSchema, { orderData: { sendId } });
const NOTES = new Map([[partNumber('resourceData'), encode(UserResourceDataSchema, resources)]]);

/**
 * `heightPaied` marks the gold track as bought.
 */
const run = (activityId: string, heightPaied = false) => make(PassCardDataSchema, { activityId, heightPaied });

/**
 * Returns an account with these event runs of the garden pass. `ordered` is the id of goods that the player has paid
 * for in the event run "1".
 */
function player(ordered: string | undefined, ...runs: readonly ReturnType<typeof run>[]) {
  // Without `ordered` this reward has no item id, but then the order is left out of the account as
  // well.
  const reward = make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_NATIONAL_PASS, itemId: ordered, amount: 1 });
  const goods = { pointType: 0, pid: ordered ?? '', amount: 0, rewards: [reward] };
  const order: Order = { orderId: 'a', ...goods, time: 0, state: 'paid' };
  const passes = encode(UserPassCardSchema, make(UserPassCardSchema, { passCardDatas: [...runs] }));
  return {
    ...noRecords,
    orders: ordered ? [order] : [],
    save: { parts: new Map([...NOTES, [partNumber('passCardData'), passes]]) },
  };
}

// The three results are for the silver track, the gold track and both together. Owning gold also
// rules out the bundle, because it would sell gold a second time.
test.each([
  ['no track', player(undefined, run('1')), [false, false, false]],
  ['the gold track', player(undefined, run('1', true)), [false, true, true]],
  ['the gold track of the previous event run', player(undefined, run('1', true), run('2')), [false, false, false]],
  ['paid for the gold track', player(GOLD, run('1')), [false, true, true]],
  ['paid for the gold track of the previous event run', player(GOLD, run('1'), run('2')), [false, false, false]],
])('sells only the missing tracks to a player who has %s', (_, buyer, owns) => {
  expect([SILVER, GOLD, BOTH].map((payId = '') => ownsTrack(buyer, payId))).toEqual(owns);
});

test('sells a track for the latest event run in the save', () => {
  // The save lists the runs "1" and "2", so a track bought now belongs to run 2.
  expect(runNumber(player(undefined, run('1'), run('2')), GOLD ?? '')).toBe(2);
});
