/*
 * Checks the rules of the daily tasks without their screens: how a day is drawn, how progress
 * becomes points, the change at five o'clock, the increase after an absence, and the start and end
 * of the run. Most tests report progress through the simulated game, move its clock, and compare
 * points or records. `restart` stands for closing and opening the game, so a state that must
 * survive is checked again after it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { popupByName, type WindowPopup } from '#activity/popups/Popup';
import { MainBpTaskModel } from '#config/generated/models';
import { TaskDetailType } from '#data/enums/TaskDetailType';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { make } from '#schema/codec';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import { orderHandedIn } from '#tasks/orderMoments';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskType } from './dailyTasks';
import { nextMorning } from './mornings';
import { type OpenTasks, openTasks } from './testing/openTasks';

const HOUR = 3600;
const DAY = 24 * HOUR;

let game: OpenTasks;
/**
 * Read from `game` at each call, because `beforeEach` replaces the game.
 */
const run = () => game.run;
const points = () => game.pass.passCardValue;
const ofType = (type: TaskType) => run().allTasks.filter(({ taskType }) => taskType === type);
const ids = () => run().curBpTasks.map(({ id }) => id);
/**
 * Gives the player's record of the first task of this type. There is one repeated and one last
 * task, so for those types the choice is clear.
 */
const recordOf = (type: TaskType) => run().findUserTask(ofType(type)[0]?.id ?? '');
/**
 * Completes a task by reporting the progress that it needs. Other tasks for the same kind of action count this
 * progress, too.
 */
const finish = (id: string) => {
  const row = MainBpTaskModel.getModelById(id);
  if (row) game.count(row.taskDetail, row.taskGoal, row.taskNeedItem);
};
/**
 * Tasks of the same kind share reports, so the later ones of a kind receive more progress than
 * they need.
 */
const finishNormal = () => {
  for (const { id } of ofType(TaskType.NORMAL)) finish(id);
};
/** Moves the clock to one second before five o'clock in the morning, and runs the game until shortly after it. */
const toMorning = () => game.wait(nextMorning(TickManager.timestamp) - TickManager.timestamp - 1);

beforeEach(() => {
  game = openTasks();
});

afterEach(() => {
  vi.restoreAllMocks();
});

describe('a day', () => {
  it('has nine normal tasks for three kinds of actions, a repeated task and a last task', () => {
    // The kinds are drawn at random, so one draw would prove little.
    for (let day = 0; day < 50; day++) {
      run().createAllTasks();
      const kinds = new Set(ofType(TaskType.NORMAL).map(({ taskDetail }) => taskDetail));
      // 3 × 3 normal tasks, a repeated one and a last one make 11, and no id may occur twice.
      expect([ids().length, kinds.size, new Set(ids()).size]).toEqual([11, 3, 11]);
      // The order matters too: the nine normal tasks come first, as other tests rely on when they
      // take the first nine.
      expect(
        run()
          .allTasks.slice(9)
          .map(({ taskType }) => taskType),
      ).toEqual([TaskType.FIXED, TaskType.HIGHLEVEL]);
    }
  });

  it('gives points once for each task, and counts the last task only after the nine normal ones', () => {
    // Taken once and read again below, so the later expectations see the counts change in this
    // same record.
    const last = recordOf(TaskType.HIGHLEVEL);
    vi.spyOn(Math, 'random').mockReturnValue(0.5);
    game.count(TaskDetailType.MERGECOUNT, 15);
    expect(last?.count).toBe(0);
    finishNormal();
    const nine = ofType(TaskType.NORMAL).reduce((sum, { taskBonus }) => sum + taskBonus, 0);
    // What remains after the nine bonuses comes from the repeated task, which may be completed
    // several times along the way. Its points come in tens.
    const repeated = points() - nine;
    expect([run().finished, repeated % 10, last?.count]).toEqual([9, 0, 0]);
    finishNormal();
    // The normal tasks are already received, so a second round may add points from the repeated
    // task alone.
    expect((points() - nine) % 10).toBe(0);
    game.count(TaskDetailType.MERGECOUNT, 15);
    // Stays at 15, not 30, because the 15 reported before the nine tasks were completed are lost.
    expect(last?.count).toBe(15);
  });

  it('replaces the repeated task each time it is completed', () => {
    const before = points();
    for (let time = 1; time <= 5; time++) {
      // Read again in each round, because the previous round has replaced the task.
      const [row] = ofType(TaskType.FIXED);
      // Keeps the last task locked, so that its points cannot enter the sum.
      vi.spyOn(run(), 'getHighLevelTaskStatus').mockReturnValue(false);
      game.count(TaskDetailType.MERGEOBJ, 1, 'another');
      finish(row?.id ?? '');
      // The new record starts from zero even if the draw returns the same task again.
      expect(recordOf(TaskType.FIXED)).toMatchObject({ count: 0, received: false });
    }
    // Five completions with at least 10 points each. Normal tasks may gain from the same reports,
    // so the sum can be higher.
    expect(points()).toBeGreaterThanOrEqual(before + 50);
  });

  it.each([
    [BoardType.MAIN, 1],
    [BoardType.CUP, 1],
    [BoardType.CHEF, 0],
  ])('counts orders on board %i: %i', (board, count) => {
    const heard = vi.fn();
    game.stage.entry.getManager(EventManager)?.addListener(EventName.MAIN_BP_FINISH_TASK, heard);
    // An empty order is enough, because the handler in register.ts looks at the board and not at
    // the order.
    orderHandedIn.emit({} as BaseTask, board);
    // `mock.calls` holds one list of arguments per call, hence the double brackets.
    expect(heard.mock.calls).toEqual(count ? [[{ count: 1, type: TaskDetailType.OREDER }]] : []);
  });
});

describe('at five in the morning', () => {
  it('changes the tasks once, even if the device was asleep or the clock is set back', async () => {
    const draw = vi.spyOn(run(), 'createAllTasks');
    await toMorning();
    expect(draw).toHaveBeenCalledTimes(1);
    // Goes back to before five o'clock, and the next step passes it a second time. The tasks must
    // not be drawn again.
    await game.wait(-10);
    await game.wait(60);
    await game.wait(10 * HOUR);
    game.restart();
    expect(draw).toHaveBeenCalledTimes(1);
    // A full day later the next five o'clock has passed, which allows exactly one more draw.
    await game.wait(DAY);
    expect(draw).toHaveBeenCalledTimes(2);
  });

  it('keeps the tasks with more points for a full day, or until all are completed', async () => {
    await game.wait(4 * DAY);
    game.restart();
    const tasks = ids();
    // Four days away give three times the points.
    expect([run().taskDatas.isRemedy, run().RemedyFactory]).toEqual([true, 3]);
    await toMorning();
    // Tasks with more points outlast the first five o'clock, which would replace ordinary tasks.
    expect(ids()).toEqual(tasks);
    const before = points();
    const [first] = ofType(TaskType.NORMAL);
    finish(first?.id ?? '');
    // A lower limit, because the same report may also complete other tasks.
    expect(points() - before).toBeGreaterThanOrEqual((first?.taskBonus ?? 0) * 3);
    finishNormal();
    finish(ofType(TaskType.HIGHLEVEL)[0]?.id ?? '');
    // Completing the last task ends the increase early and brings new tasks, so `finished` is 0
    // again.
    expect([run().taskDatas.isRemedy, run().RemedyFactory, run().finished]).toEqual([false, 1, 0]);
  });
});

// The increase starts at exactly three days, since one second less still gives 1. It stops growing
// at 5, as the row with 20 days shows.
it.each([
  [2 * DAY, 1],
  [3 * DAY - 1, 1],
  [3 * DAY, 2],
  [4 * DAY + 1, 3],
  [6 * DAY + 1, 4],
  [8 * DAY + 1, 5],
  [20 * DAY, 5],
])('after an absence of %i seconds, gives %i times the points, even after a restart', (absence, factor) => {
  TickManager.syncTimestamp(TickManager.timestamp + absence);
  game.restart();
  expect(run().RemedyFactory).toBe(factor);
  // The second restart starts with an empty preference cache, so the factor must not depend on
  // what was held there.
  PrefUtils.prefCache.clear();
  game.restart();
  expect(run().RemedyFactory).toBe(factor);
});

describe('the run', () => {
  it('exists once for each player: tasks for 28 days, then only rewards, then nothing', async () => {
    const { endTime } = run().taskDatas;
    const states = () => [run().isOpenCanPlay(), run().isEndShow(), run().isOnline(), run().calCurrentDays()];
    // The run ends at five o'clock local time. The states are: can play, shows the end, is online,
    // and the day number.
    expect([new Date(endTime * 1000).getHours(), states()]).toEqual([5, [true, false, true, 1]]);
    await game.wait(endTime - TickManager.timestamp);
    const before = points();
    game.count(TaskDetailType.POWER, 1000);
    // After 28 days the day number is 29. Reports no longer give points, but the run stays online
    // for the rewards.
    expect([states(), points() - before]).toEqual([[false, true, true, 29], 0]);
    // 19 hours after five o'clock is midnight, when the time for the rewards is over, too.
    await game.wait(19 * HOUR);
    expect([states(), ids()]).toEqual([[false, false, false, 0], []]);
    run().firstOpenBp('1890001');
    // A finished run cannot be started a second time, and the invitation does not return either.
    expect([run().isOpenCanPlay(), popupByName('MainBpFirstEnterTask')?.isDue()]).toEqual([false, false]);
  });

  // The hours 0 and 3 lie before the change at five, so they belong to the day that began the
  // morning before. That day must still count as the first.
  it.each([0, 3, 5, 23])('is on its first day if the player starts at %i o’clock local time', (hour) => {
    TickManager.syncTimestamp(new Date(TickManager.timestamp * 1000).setHours(hour, 0, 0, 0) / 1000);
    run().taskDatas.id = '';
    run().firstOpenBp('1890001');
    expect(run().calCurrentDays()).toBe(1);
  });

  it.each([
    ['while the game is open', (seconds: number) => game.wait(seconds)],
    [
      'at the next start if the game was closed',
      (seconds: number) => {
        TickManager.syncTimestamp(TickManager.timestamp + seconds);
        game.restart();
      },
    ],
  ])('grants the unclaimed rewards of a bought track once at its end, %s', async (_when, end) => {
    const record = game.pass.passCardData;
    // Index 2 is the third level, so three rewards of the bought track are open when the run ends.
    Object.assign(record, { exp: game.pass.getNextTargetByLevel(2), middlePaied: true });
    await end(run().endShowTime - TickManager.timestamp);
    const paid = game.save.resData.notes.untold;
    game.restart();
    expect([record.middleClaimedIds.length, paid.length > 0]).toEqual([3, true]);
    // The rewards were granted at the end, so another restart must not add them again.
    expect(game.save.resData.notes.untold).toEqual(paid);
  });

  it('invites again only after three days', () => {
    const invitation = popupByName('MainBpFirstEnterTask') as WindowPopup;
    run().taskDatas.id = '';
    vi.spyOn(run(), 'isUserMatchCondition').mockReturnValue(true);
    // Moves the clock on from where the previous call left it, so the days of several calls add
    // up.
    const isDue = (days: number) => {
      TickManager.syncTimestamp(TickManager.timestamp + days * DAY);
      return invitation.isDue();
    };
    expect(isDue(0)).toBe(true);
    invitation.open?.(() => {});
    // The calls reach 0, 2 and 2 + 1 = 3 days after the invitation. The third is due, because
    // exactly three days are enough.
    expect([isDue(0), isDue(2), isDue(1)]).toEqual([false, false, true]);
  });

  it("delivers its bought track to its own record, not to the card season's pass with the same event type", () => {
    const track = make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_NATIONAL_PASS, itemId: '170039', amount: 1 });
    expect([game.registry.canTake(track), game.registry.takePassCard(track)]).toEqual([true, true]);
    // Filters all records and expects a single match, so a second record marked as paid would fail
    // the test.
    expect(game.save.passCardData.passCardDatas.filter(({ middlePaied }) => middlePaied)).toMatchObject([
      { activityId: 'main_line_id_1001' },
    ]);
  });
});
