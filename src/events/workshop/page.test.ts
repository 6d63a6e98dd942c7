/*
 * Tests the workshop's bell cell, its window for an earlier start and its result window on a
 * simulated stage with the real prefabs. Every test begins with a player who has joined, so the
 * pause before the first round is already running. Server time and game time are separate here:
 * `jump` moves only the server time, while `seconds` moves both together. The order of the two
 * matters, because views react only when game time passes.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { isCounterPostponed } from '#common/rewards/postponeCounters';
import openTip from '#content/prefabs/remote/-activity/-workShop/opentip/workshop_task_open_tip_view';
import mark from '#content/prefabs/remote/-activity/-workShop/settle/prefab/progress_node';
import settleView from '#content/prefabs/remote/-activity/-workShop/settle/prefab/workshop_settle_view';
import waitCell from '#content/prefabs/remote/-activity/-workShop/wait/workshop_task_wait_view';
import type { Prefab } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { instantiate } from '#engine/prefab/instantiate';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { guideByName } from '#guide/registerGuide';
import { TaskRewardType } from '#tasks/TaskInterface';
import { LoopOrder } from '../looporder/LoopOrder';
import { RunState } from '../looporder/LoopRun';
import '../looporder/WorkshopSettleView';
import { WorkshopSettleViewController } from '../looporder/WorkshopSettleViewController';
import '../looporder/WorkshopTaskOpenTipView';
import { WorkshopTaskOpenTipViewController } from '../looporder/WorkshopTaskOpenTipViewController';
import './register';
import { WorkshopController } from './WorkshopController';
import { WorkshopTaskWaitView } from './WorkshopTaskWaitView';

const FOLDER = 'remote/-activity/-workShop';

let event: OpenEvent<WorkshopController>;
const run = () => event.rules.run;
/** Advances the server time together with the game time. */
const seconds = async (count: number) => {
  // Goes in steps of one second, so that a countdown sees each second instead of one large leap.
  for (let i = 0; i < count; i++) {
    TickManager.syncTimestamp(TickManager.timestamp + 1);
    await event.stage.seconds(1);
  }
};
const jump = (time: number) => TickManager.syncTimestamp(TickManager.timestamp + time);

beforeEach(() => {
  event = openEvent(WorkshopController, { startsRules: true });
  // The prefabs must be in place before a view asks for them by path.
  event.stage.prefab(`${FOLDER}/wait/workshop_task_wait_view`, waitCell);
  event.stage.prefab(`${FOLDER}/opentip/workshop_task_open_tip_view`, openTip);
  event.stage.prefab(`${FOLDER}/settle/prefab/progress_node`, mark);
  event.stage.prefab(`${FOLDER}/settle/prefab/workshop_settle_view`, settleView);
  // Without joining, the pause before the first round would not start.
  event.rules.join();
});

afterEach(() => {
  vi.restoreAllMocks();
  // A test also fails if the code has logged an error, even when its own expectations hold.
  expect(event.stage.logTexts('error')).toEqual([]);
});

it('shows the tutorial of the bell until the player has started a round', () => {
  const isTutorialDue = () => guideByName('WorkshopBellChecker')?.check('WorkshopBellChecker');
  const before = isTutorialDue();
  // Simulates a tutorial that was started but not completed.
  event.save.playerData.finishGuides.add('WorkshopBellChecker');
  // A finished guide entry alone does not end the tutorial. Only the started round does, as the
  // next check shows.
  expect(isTutorialDue()).toBe(true);
  event.rules.tryOpenTask();
  expect([before, isTutorialDue(), run().isOpen]).toEqual([true, false, true]);
});

describe('the bell', () => {
  let bell: WorkshopTaskWaitView;
  let isInFront = true;
  const time = () => bell.getComponentWithName('countdown$Label', Label)?.text;

  beforeEach(async () => {
    isInFront = true;
    // The mock reads the variable at each call, so a test can leave the board and return to it by
    // assigning `isInFront`.
    vi.spyOn(event.rules, 'isMainBoardViewTop').mockImplementation(() => isInFront);
    bell = new WorkshopTaskWaitView();
    bell.bindNode(instantiate((await bell.loadPrefab()) as Prefab));
  });

  it('starts a round after 5 seconds at the board', async () => {
    isInFront = false;
    // Far more time passes than the pause needs, yet the countdown stays at 00:05 while the player
    // is away from the board.
    jump(120);
    await seconds(20);
    expect([run().state, time()]).toEqual([RunState.Prepare, '00:05']);
    isInFront = true;
    // After 4 of the 5 seconds the round must still be closed. The 3 seconds below pass the limit
    // with some margin.
    await seconds(4);
    expect(run().state).toBe(RunState.Prepare);
    await seconds(3);
    expect(run().state).toBe(RunState.Open);
  });

  it('removes the cell if there is no time for another round', async () => {
    bell.refreshCall = vi.fn();
    // 47.95 hours is 47:57, three minutes before hour 48.
    await event.at(47.95);
    // The test takes the cleared callback as the sign that the cell has asked for its removal.
    expect(bell.refreshCall).toBeUndefined();
  });
});

it('sells an earlier start at the current price, and closes when it is free', async () => {
  const window = event.stage.controller(WorkshopTaskOpenTipViewController);
  event.save.resData.setResourceByType(ResourceType.Diamond, 9);
  window.showView(run());
  await event.stage.seconds(1);
  // Time passes while the window is open, and the click then charges the price of that moment: 1
  // diamond, from 9 to 8.
  jump(70);
  window.getView()?.getNodeWithName('ensure_btn')?.emit('click');
  expect([event.save.resData.getResourceByType(ResourceType.Diamond), run().isOpen]).toEqual([8, true]);
  // An hour later the start costs nothing, so the window shown below has to close without a click.
  jump(3600);
  await event.stage.seconds(1);
  window.showView(run());
  await event.stage.seconds(3);
  expect(window.isViewVisible).toBe(false);
});

describe('the result of a round', () => {
  // Each order has a score of 2, which is why 5 orders show 10 earned points below.
  const order = () =>
    new LoopOrder(
      {
        id: '1',
        taskType: 14,
        taskItems: ['10003'],
        rewardMagicnum: 1,
        score: 2,
        infortask: '',
        cycle: 1,
        Sources: '',
      } as never,
      TaskRewardType.WorkshopPassValue,
    );
  const finish = (orders: number) => {
    run().startRound('byTap');
    for (let i = 0; i < orders; i++) run().countOrder(order());
    // Moves the server time past the end of the round, so that it can be settled.
    jump(900);
  };

  it('is shown, and calls the callback when the player has closed it', async () => {
    const window = event.stage.controller(WorkshopSettleViewController);
    const seen = vi.fn();
    finish(5);
    event.rules.settle(seen);
    // Leaves time for the window to open and for its counters to run to their final values.
    await event.stage.seconds(20);
    const view = window.getView() ?? expect.fail();
    expect(view.getComponentWithName('task_complete_count', Label)?.text).toBe('5');
    expect(view.getComponentWithName('earned_count_0', Label)?.text).toBe('10');
    // The player has completed 5 orders: the first of six milestones (4 orders), and a fifth of the way to the second
    // one (9 orders).
    expect(view.getComponentWithName('progress_bg', ProgressBar)?.progress).toBeCloseTo(1.2 / 6);
    // The window is still open, so the callback has to wait.
    expect(seen).not.toHaveBeenCalled();
    // The diamond of the milestone is animated to the status bar after the window has closed.
    expect(isCounterPostponed(ResourceType.Diamond)).toBe(true);
    view.getNodeWithName('ensure_btn')?.emit('click');
    await event.stage.seconds(3);
    expect(seen).toHaveBeenCalledOnce();
    // Once the window has closed and the animation is over, the counter is released again.
    expect(isCounterPostponed(ResourceType.Diamond)).toBe(false);
  });

  it('gives the rewards even if the window cannot open', async () => {
    const seen = vi.fn();
    const before = event.save.resData.getResourceByType(ResourceType.Diamond);
    // Four orders reach exactly the first milestone, which is worth the 1 diamond expected below.
    finish(4);
    // This test does not set up the controller of the result window. The callback must still come,
    // or whatever waits for it would hang.
    event.rules.settle(seen);
    await event.stage.seconds(1);
    expect([seen.mock.calls.length, event.save.resData.getResourceByType(ResourceType.Diamond) - before]).toEqual([
      1, 1,
    ]);
  });
});
