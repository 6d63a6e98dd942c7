/*
 * Tests the event's rules through its controller: how firecrackers are earned and hung, what a set
 * of signs is worth, and what is kept or paid out when a run ends. The event is opened again
 * before each test, and the tests then change its data directly, move the time with `event.at` or
 * start a run with `event.begin`. Signs that remain at the end turn into energy, so several tests
 * compare energy before and after.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { newItem } from '#board/items/newItem';
import { BornResult } from '#board/rules/BornResult';
import { claimFromServer } from '#common/rewards/serverRewards';
import { ZERO } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { make } from '#schema/codec';
import { YearsEveDataSchema, ZodiacDataSchema } from '#schema/pb';
import { YearsEveController } from './YearsEveController';
import { giftsFor, groupOf } from './zodiacGroups';

// Vitest moves this call above the imports, so the controller receives the mock as well. Only
// `claimFromServer` is replaced; the other exports of the module stay real.
vi.mock('#common/rewards/serverRewards', async (load) => ({ ...(await load<object>()), claimFromServer: vi.fn() }));

let event: OpenEvent<YearsEveController>;
let prayer: YearsEveController;
/**
 * `expect.fail` throws, so the tests can use the result without checking for undefined. The data
 * is read again on each call, so it is also correct after a new run has begun.
 */
const data = () => prayer.activityData ?? expect.fail();
const [RAT, OX, MONKEY] = ['2110001', '2110002', '2110009'] as const;

const BASKET = '10111';
const produce = (producer = BASKET) => {
  const result = BornResult.success.setBornItem(newItem('10001'));
  result.producerId = producer;
  prayer.addBanger(result, ZERO);
};

beforeEach(() => {
  event = openEvent(YearsEveController);
  prayer = event.rules;
});

describe('firecrackers', () => {
  it('are given for the first item from a producer, and then for energy without counting the excess', () => {
    produce();
    expect([data().banger, data().bangerScore]).toEqual([1, 0]);
    // With a target of 3 and a score of 0, three more items are enough for the second firecracker,
    // and the score returns to 0. The fixed random value must be set before these items, because
    // the next target is drawn when the old one is reached. It makes that target 10.
    Object.assign(data(), { tragetScroe: 3, bangerScore: 0 });
    vi.spyOn(Math, 'random').mockReturnValue(0.999);
    for (const _ of [1, 2, 3]) produce();
    vi.restoreAllMocks();
    expect([data().banger, data().bangerScore, data().tragetScroe]).toEqual([2, 0, 10]);
  });

  it.each([
    ['producers that cost no energy', () => produce('10226')],
    [
      'players below the required level',
      () => {
        event.save.playerData.level = 9;
        produce();
      },
    ],
  ])('are not given for %s', (_, act) => {
    act();
    expect([data().banger, data().bangerScore]).toEqual([0, 0]);
  });

  it('are added to the chain, except for the last one', () => {
    data().banger = 20;
    // The loop has no body: `hangBanger` is called until it returns a falsy value. The chain then
    // holds 15 of its 16 places, and 5 of the 20 firecrackers are left. Hanging does not lower
    // `banger`, which stays at 20.
    while (prayer.hangBanger());
    expect([data().finishCount, data().left, data().banger]).toEqual([15, 5, 20]);
  });

  it('are no longer on the chain if the server has exchanged them and its response was lost', () => {
    // A player with 4 firecrackers cannot have 15 on the chain, so loading this data must clear
    // the chain and leave all 4 free.
    data().deserialization(make(YearsEveDataSchema, { banger: 4, finishCount: 15 }));
    expect([data().finishCount, data().left]).toEqual([0, 4]);
  });
});

it.each([
  ['a group in any order', [MONKEY, RAT], '2120002', [50]],
  ['a group and one more', [RAT, OX, MONKEY], undefined, [45]],
  ['a single sign', [OX], undefined, [15]],
])('gives the reward for %s', (_, signs, group, amounts) => {
  expect(groupOf(signs)?.id).toBe(group);
  // A single sign is worth 15, so three signs that are not a group give 45. The pair gives the 50
  // of its group instead of 30.
  expect(giftsFor(signs).map(({ amount }) => amount)).toEqual(amounts);
});

describe('an event run', () => {
  it('keeps only the number of completed chains and the spent energy from the last one', () => {
    Object.assign(data(), { banger: 20, finishCount: 4, bangerFinishCount: 2, bangerScore: 3, isParticipated: true });
    prayer.addZodiacById(RAT);
    prayer.unlockGroup('2120002');
    // Beginning run 1 must leave the data alone. Only run 2 clears it, and the unlocked group
    // `2120002` is lost with it.
    event.begin(1);
    expect(data().banger).toBe(20);
    event.begin(2);
    expect(data()).toMatchObject({ banger: 0, finishCount: 0, zodiacs: [], isParticipated: false, activityId: '2' });
    expect([data().bangerFinishCount, data().bangerScore, data().unlockGroup]).toEqual([2, 3, ['2120001']]);
  });

  it('accepts bought signs, and grants their reward instead after the event', async () => {
    prayer.addZodiacById(RAT, { value: 2 });
    expect(prayer.getZodiacCountById(RAT)).toBe(2);
    await event.at(73);
    const energy = () => event.save.resData.getResourceByType(ResourceType.Power);
    // Read after the event has ended, so the payout for the two rat signs is not part of the
    // difference. The 15 comes from the ox sign alone, which is never added to the count.
    const before = energy();
    expect(prayer.canTake()).toBe(true);
    prayer.addZodiacById(OX);
    expect([energy() - before, prayer.getZodiacCountById(OX)]).toEqual([15, 0]);
  });

  it('ends after the response to a running exchange, and then grants the rewards for the remaining signs', async () => {
    event.save.resData.setResourceByType(ResourceType.Power, 1000);
    prayer.addZodiacById(RAT, { value: 3 });
    const answers: (() => void)[] = [];
    // Keeps each response open until the test calls the stored function, so that the event can end
    // while the exchange is still running.
    vi.mocked(claimFromServer).mockImplementation(
      () => new Promise((resolve) => answers.push(() => resolve({ outcome: 'unanswered' }))),
    );
    // Not awaited here, because the promise cannot settle before the stored responses are given
    // below.
    const offer = prayer.exchangeRewardByGroup('', [RAT]);
    await event.at(73);
    const energy = () => event.save.resData.getResourceByType(ResourceType.Power);
    // `leaveRun` has not been called yet. If the player closes the game now, it is called at the next start.
    expect([energy(), event.save.resData.notes.leftRuns]).toEqual([1000, []]);
    // Simulates that the server has exchanged one of the three signs.
    prayer.activityData?.zodiacs.splice(0, 1, make(ZodiacDataSchema, { id: RAT, count: 2 }));
    // Only now can the run end. Two of the three signs remain, so the energy rises by 2 × 15, from
    // 1000 to 1030.
    for (const answer of answers) answer();
    await offer;
    expect([energy(), prayer.getZodiacCountById(RAT)]).toEqual([1030, 0]);
  });

  it('grants the rewards for unused signs once when it ends', async () => {
    const { resData } = event.save;
    resData.setResourceByType(ResourceType.Power, 1000);
    prayer.addZodiacById(RAT, { value: 4 });
    prayer.addZodiacById(OX);
    // The end is met at two times and followed by a new run, but the five signs must be paid only
    // once: 5 × 15 = 75, in a single entry of `untold`.
    for (const hours of [73, 74]) await event.at(hours);
    event.begin(2);
    expect([resData.getResourceByType(ResourceType.Power), resData.notes.untold.map(({ amount }) => amount)]).toEqual([
      1075,
      [75],
    ]);
  });
});
