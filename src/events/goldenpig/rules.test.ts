/*
 * Tests the rules without the page: draws, costs, rewards, new event runs, the time after play,
 * and the beans for orders. Each test gets a new event and enough beans for 40 draws. `luck`
 * removes the randomness, `event.at` moves the clock, and `event.begin` starts another run. The
 * checks read the save, so they cover what is stored and not only what is returned.
 */
import { beforeEach, expect, it, test, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { PackArrayModel } from '#config/generated/models';
import { TaskType } from '#data/enums/TaskType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { GoldenPigController } from './GoldenPigController';
import { GoldenPigData } from './GoldenPigData';

const { GoldenPig, Power, Star } = ResourceType;
let event: OpenEvent<GoldenPigController>;
let pig: GoldenPigController;
const data = () => pig.activityData ?? expect.fail();
const held = (type: ResourceType) => event.save.resData.getResourceByType(type);
/**
 * Also sets the index back to the first pig. `luck(4, 2)` means that pig 1 needs four draws and
 * pig 2 needs two.
 */
const luck = (...draws: readonly number[]) => Object.assign(data(), { lotteryArr: draws, lotteryArrIndex: 0 });

beforeEach(() => {
  event = openEvent(GoldenPigController);
  pig = event.rules;
  event.save.resData.setResourceByType(GoldenPig, 40 * pig.lotteryCost);
});

test.each([
  [1, 1],
  [4, 5],
  [9, 20],
  // Draw 12 is not possible, because there are only nine cells. So the ninth draw finds the hammer.
  [12, 20],
])('finds the hammer with draw %i, when the multiplier is %i', (draw, multiple) => {
  luck(draw, 2);
  const before = [Power, Star, GoldenPig].map(held);
  // Stops at nine draws, so for draw 12 the ninth result must already be the hammer.
  const cells = Array.from({ length: Math.min(draw, 9) }, () => pig.lotteryReward());
  // The cells before the hammer must all differ. For draw 4, three cells are compared and the set
  // must have size 3.
  expect([data().hasReward, new Set(cells.slice(0, -1)).size]).toEqual([true, cells.length - 1]);
  // The player can't draw again before the pig is broken. The save remembers that the hammer was found.
  expect(pig.lotteryReward()).toBeUndefined();
  // A save that is written and read again must be equal, including the waiting reward.
  expect(new GoldenPigData().deserialization(data().serialization())).toEqual(data());
  expect(pig.getLotteryReward().map(({ amount }) => amount)).toEqual([5 * multiple, 3 * multiple]);
  // A second claim returns nothing, so the reward can't be granted twice.
  expect(pig.getLotteryReward()).toEqual([]);
  const after = [Power, Star, GoldenPig].map((type, i) => held(type) - (before[i] ?? 0));
  // For draw 4 the multiplier is 5: 25 energy, 15 stars, and four times the cost of a draw in
  // beans.
  expect(after).toEqual([5 * multiple, 3 * multiple, -cells.length * pig.lotteryCost]);
  expect(data()).toMatchObject({ loop: 1, times: 0, hasReward: false, lotteryArrIndex: 1 });
  expect(data().map).toEqual(new GoldenPigData().map);
});

it('costs nothing if the player has too few beans', () => {
  event.save.resData.setResourceByType(GoldenPig, 399);
  expect([pig.lotteryReward(), held(GoldenPig), data().times, pig.hasRedDot]).toEqual([undefined, 399, 0, false]);
});

it('resets its data in each event run, and gives free beans only in the first one', () => {
  // Opens the event again, because `beforeEach` has overwritten the beans that the event gives at
  // its start.
  event = openEvent(GoldenPigController);
  pig = event.rules;
  const lists = (id: string) => PackArrayModel.getModelById(id)?.unlockprice ?? expect.fail();
  expect(held(GoldenPig)).toBe(400);
  expect(lists('9990035')).toContain(data().lotteryArr.join('_'));
  // With `loop` at 2, the player has broken pigs in this run, so the next run must take its list
  // from the other row.
  Object.assign(data(), { loop: 2, times: 3, hasReward: true, isParticipated: true });
  event.begin(2);
  // The progress starts again, but `isParticipated` is kept.
  expect(data()).toMatchObject({ activityId: '2', loop: 0, times: 0, hasReward: false, isParticipated: true });
  expect(lists('9990036')).toContain(data().lotteryArr.join('_'));
  expect(held(GoldenPig)).toBe(0);
});

it('allows draws on the day after the event, and grants the reward of an unbroken pig at the end', async () => {
  await event.at(49);
  // Without a draw during play, the player can neither visit nor draw afterwards.
  expect([pig.canVisit(pig.canDrawAfterPlay), pig.lotteryReward()]).toEqual([false, undefined]);
  await event.at(47);
  // The hammer comes with the third draw: one is made at 47 and two at 49, after play has ended.
  luck(3);
  pig.lotteryReward();
  await event.at(49);
  pig.lotteryReward();
  pig.lotteryReward();
  expect([data().hasReward, pig.isPlayable]).toEqual([true, false]);
  const energy = held(Power);
  pig.gameStart();
  await event.at(73);
  await event.at(80);
  // The reward arrives without a claim: the third multiplier is 4, so 5 * 4 = 20 energy. Moving on
  // to 80 must not grant it again.
  expect([held(Power) - energy, data().hasReward, pig.canVisit(pig.canDrawAfterPlay)]).toEqual([20, false, false]);
});

it('gives beans by the stars and the kind of an order and by the progress of the player', () => {
  const beans = (stars: number, rate: number, type = TaskType.MainTask) => {
    data().rate = rate;
    return pig.getRewardBeanCount(stars, type);
  };
  // 7 * 1.1 is 7.7 and gives 8, so the result is a whole number. An order without stars gives 0
  // here, even at a high rate.
  expect([beans(0, 16), beans(30, 1.2), beans(7, 1.1), beans(5, 16, TaskType.RosePassTask)]).toEqual([0, 36, 8, 80]);
  const bands = PackArrayModel.getModelById('9990034') ?? expect.fail();
  // A copy, because the loop below changes the table row that all tests in this file share.
  const known = [...bands.unlockprice];
  vi.spyOn(event.save.statisticData, 'isNewMergeItemId').mockImplementation((id) => !['10003', '10012'].includes(id));
  const rates = [['0', '5', '2', '5', '9', '3'], ['0', '4', '2'], []].map((row, i) => {
    bands.unlockprice = row;
    // The rate is set when a run begins, so each row needs a new run: 2, 3 and 4.
    event.begin(i + 2);
    return data().rate;
  });
  // Restored before the check, so that a failed check does not leave the changed row to other
  // tests.
  bands.unlockprice = known;
  // The first row gives 3, the last number of its second group of three. A row without a matching
  // group and an empty row both give 1.
  expect(rates).toEqual([3, 1, 1]);
});
