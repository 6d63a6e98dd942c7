import { expect, test } from 'vitest';
import { encode, make } from '#schema/codec';
import { EnRewardType, PassCardDataSchema, RewardItemSchema, UserPassCardSchema } from '#schema/pb';
import { noRecords, type Order } from '../accounts/Account';
import { Part } from '../save/SaveChange';
import { ownsTrack, runNumber } from './passTracks';

const GARDEN = 26;
const [SILVER, GOLD, BOTH] = ['170007', '170008', '170024'];

const run = (activityId: string, heightPaied = false) =>
  make(PassCardDataSchema, { activityId, activityType: GARDEN, heightPaied });

/** A player with two runs of the garden's pass in his save; the track was ordered in the first of them. */
function player(ordered: string | undefined, ...runs: readonly ReturnType<typeof run>[]) {
  const reward = make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_NATIONAL_PASS, itemId: ordered, amount: 1 });
  const order: Order = { orderId: 'a', pointType: 0, pid: ordered ?? '', amount: 0, rewards: [reward], state: 'paid' };
  const passes = encode(UserPassCardSchema, make(UserPassCardSchema, { passCardDatas: [...runs] }));
  return { ...noRecords, orders: ordered ? [order] : [], save: { parts: new Map([[Part.Passes, passes]]) } };
}

test.each([
  ['nothing', player(undefined, run('1')), [false, false, false]],
  ['its gold track', player(undefined, run('1', true)), [false, true, true]],
  ['the gold track of the run before', player(undefined, run('1', true), run('2')), [false, false, false]],
  ['a gold track on its way', player(GOLD, run('1')), [false, true, true]],
  ['one that is still on its way to the run before', player(GOLD, run('1'), run('2')), [false, false, false]],
])('who has %s cannot buy that again', (_, buyer, owns) => {
  expect([SILVER, GOLD, BOTH].map((payId = '') => ownsTrack(buyer, payId))).toEqual(owns);
});

test('a track is sold for the run that the player sees', () => {
  expect(runNumber(player(undefined, run('1'), run('2')), GOLD ?? '')).toBe(2);
});
