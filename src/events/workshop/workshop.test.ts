/*
 * Tests the workshop's rounds, pauses, prices, orders and rewards by moving a simulated clock
 * instead of waiting. Each test gets a new open event and order manager, and the helpers read the
 * current controller, record and orders from them on each call. A typical test joins the event,
 * starts a round, hands in orders and moves the clock past the round's end, then compares the run,
 * the record and the diamonds. Joining has to come first, because a run refuses to start before
 * that.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { isProductionFree } from '#board/boardMoments';
import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { ShoptaskModel } from '#config/generated/models';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { unsentPlay } from '#data/sync/unsentPlay';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { orderHandedIn } from '#tasks/orderMoments';
import { TaskManager } from '#tasks/TaskManager';
import { RunState } from '../looporder/LoopRun';
import './register';
import { WorkshopController } from './WorkshopController';
import './WorkshopTaskHandler';

const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];
const DIAMOND = ResourceType.Diamond;

let event: OpenEvent<WorkshopController>;
let orders: TaskManager;
const run = () => event.rules.run;
/**
 * A missing record fails the test here, so callers need no check for undefined.
 */
const record = () => event.rules.record ?? expect.fail();
/**
 * Jumps the clock first and then lets the stage run for 1.5 seconds, so that code which reacts to
 * passing time can notice the jump.
 */
const later = async (seconds: number) => {
  TickManager.syncTimestamp(TickManager.timestamp + seconds);
  await event.stage.seconds(1.5);
};
const diamonds = () => event.save.resData.getResourceByType(DIAMOND);
const handler = () => orders.getTaskHandler(TaskType.WorkshopTask) ?? expect.fail();
const draw = () => orders.getNextTasks(TaskType.WorkshopTask, undefined, BoardType.MAIN)[0];

/** Hands in this number of orders, one after the other. */
function handIn(count = 1): void {
  for (let i = 0; i < count; i++) {
    // Draws an order only if none is in progress. If there is neither, the test fails here instead
    // of continuing with too few orders.
    const order = handler().getDoingTasks()[0] ?? draw() ?? expect.fail('no order');
    orders.setTaskComplete(order.taskId, order.taskType);
    orders.getNextTasks(order.taskType, order.taskId, BoardType.MAIN);
    // Announced last, when the order is already complete and its successor has been requested.
    orderHandedIn.emit(order, BoardType.MAIN);
  }
}

beforeEach(() => {
  event = openEvent(WorkshopController, { startsRules: true });
  orders = event.stage.entry.addManager(TaskManager);
  orders.initTasks([TaskType.WorkshopTask]);
});

describe('the timer', () => {
  it('starts the pause before the first round after the opening page', async () => {
    await later(HOUR);
    expect([run().state, run().startRound('byTap'), run().buyStart()]).toEqual([RunState.Loading, false, 'refused']);
    event.rules.join();
    // The first pause lasts 120 seconds: after 110 it is still running, and 10 more end it.
    await later(110);
    expect(run().state).toBe(RunState.Loading);
    await later(10);
    expect(run().state).toBe(RunState.Prepare);
  });

  it('ends a round after 15 minutes, even after a restart, and makes the pauses longer with each round of a day', async () => {
    const heard: string[] = [];
    for (const name of [EventName.LOOP_TASK_OPEN, EventName.LOOP_TASK_LOAD]) {
      EventManager.instance?.addListener(name, () => heard.push(name), heard);
    }
    event.rules.join();
    const waits: number[] = [];
    for (let round = 0; round < 5; round++) {
      // An hour is longer than any pause expected below, so the next start is always possible.
      await later(HOUR);
      expect(run().startRound('byTap')).toBe(true);
      await later(700);
      // Begins the same event run again in the middle of the round. The 700 seconds before this
      // and the 200 after it add up to 900, the 15 minutes of a round.
      event.begin(1);
      expect([run().state, run().startRound('byTap')]).toEqual([RunState.Open, false]);
      // Forgets the events sent so far, so the list then holds only those from the end of the
      // round.
      heard.length = 0;
      await later(200);
      expect([run().isOpen, heard]).toEqual([false, [EventName.LOOP_TASK_LOAD]]);
      waits.push(Math.ceil(run().waitLeft / MINUTE));
    }
    // Minutes of pause left after rounds one to five. Rounding up hides the seconds that have
    // already passed.
    expect(waits).toEqual([0, 0, 5, 10, 10]);
  });

  it('ends a round with the event, and starts none in the last 5 minutes', async () => {
    event.rules.join();
    // The time is in hours, so this is 6 minutes before the end at 48 hours. The round gets only
    // these minutes instead of 15.
    await event.at(48 - 6 / 60);
    expect(run().startRound('byTap')).toBe(true);
    handIn(9);
    expect(run().timeLeft).toBeLessThan(6 * MINUTE);
    await later(2 * MINUTE);
    // About 4 minutes are left now, fewer than the 5 that a new round needs.
    expect(run().hasTimeForRound).toBe(false);
    await event.at(48);
    expect([run().isOpen, run().needsSettling, run().settle()?.reachedMilestones.length]).toEqual([false, true, 2]);
  });
});

it('opens no other window automatically during a round', async () => {
  // Makes the main board count as the top view, so that only the round decides the answers below.
  vi.spyOn(event.rules, 'isMainBoardViewTop').mockReturnValue(true);
  event.rules.join();
  expect(canOpenWindowNow()).toBe(true);
  // Once the event is joined, startRound does not wait for the pause to end. The tests use this to
  // open a round at once.
  run().startRound('byTap');
  expect(canOpenWindowNow()).toBe(false);
  await later(HOUR);
  expect(canOpenWindowNow()).toBe(true);
});

describe('an earlier start', () => {
  beforeEach(() => event.rules.join());

  // The pause is 120 seconds. After 59 seconds, 61 are left, which is 2 minutes or parts of
  // minutes and costs 2 of the 9 diamonds. After 60 seconds, one minute is left and costs 1. After
  // 10 seconds the price is 2, more than the 1 diamond held.
  it.each([
    ['costs a diamond for each minute or part of a minute', 59, 9, 'paid', 7],
    ['costs one diamond in the last minute', 60, 9, 'paid', 8],
    ['costs nothing after the pause', 120, 9, 'free', 9],
    ['is refused without enough diamonds, and takes none', 10, 1, 'tooDear', 1],
  ])('%s', async (_, waited, held, answer, left) => {
    event.save.resData.setResourceByType(DIAMOND, held);
    // Moves the clock without running the stage, so the limit between 59 and 60 seconds stays
    // exact.
    TickManager.syncTimestamp(TickManager.timestamp + waited);
    expect([run().buyStart(), diamonds(), run().isOpen]).toEqual([answer, left, answer !== 'tooDear']);
  });

  it('costs nothing if the round has already started', () => {
    event.save.resData.setResourceByType(DIAMOND, 9);
    run().startRound('byItself');
    expect([run().buyStart(), diamonds()]).toEqual(['refused', 9]);
  });
});

describe('the orders of a round', () => {
  beforeEach(() => {
    event.rules.join();
    run().startRound('byTap');
  });

  it('start with the fixed sequence in each round, and are repeatable after that', async () => {
    // Orders with cycle 1 are the repeatable ones; the others form the fixed sequence, in the
    // order of the table.
    const chain = ShoptaskModel.modelsArray.filter(({ cycle }) => cycle !== 1).map(({ id }) => id);
    for (let round = 0; round < 2; round++) {
      const seen: string[] = [];
      for (let i = 0; i < 12; i++) {
        seen.push((handler().getDoingTasks()[0] ?? draw())?.taskId ?? '');
        handIn();
      }
      expect(seen.slice(0, chain.length)).toEqual(chain);
      // An empty id stands for a draw without an order, so this also fails if the orders run out.
      expect(seen.slice(chain.length).some((id) => chain.includes(id) || !id)).toBe(false);
      await later(HOUR);
      expect(handler().getStateTaskCount(TaskState.CanNotAccept)).toBe(handler().getTaskCount());
      run().startRound('byTap');
    }
  });

  it('remove the cooldown of their producers until the round ends', async () => {
    const order = draw();
    const [basket, teapot] = ['10111', '10121'];
    expect([order?.taskItems[0]?.goodId, isProductionFree.ask(basket), isProductionFree.ask(teapot)]).toEqual([
      '10003',
      true,
      false,
    ]);
    handIn();
    // The free producer changes with the current order: the basket for the first, the teapot for
    // the second.
    expect([isProductionFree.ask(basket), isProductionFree.ask(teapot)]).toEqual([false, true]);
    await later(HOUR);
    expect(isProductionFree.ask(teapot)).toBe(false);
  });
});

describe('a round that has ended', () => {
  beforeEach(() => {
    event.rules.join();
    run().startRound('byTap');
  });

  it('grants its milestone rewards once', async () => {
    handIn(9);
    expect(run().settle()).toBeUndefined();
    await later(HOUR);
    const before = diamonds();
    const settled = run().settle();
    expect(settled).toMatchObject({ orders: 9, score: expect.any(Number) });
    expect(settled?.reachedMilestones.map(({ order }) => order)).toEqual([4, 9]);
    // Both milestones together add one diamond. Four orders alone already give it, as the test of
    // the next start shows.
    expect(diamonds() - before).toBe(1);
    expect([run().settle(), run().needsSettling]).toEqual([undefined, false]);
  });

  it('is settled without counting as play', async () => {
    handIn(9);
    await later(HOUR);
    // Clears the play recorded for the nine orders, so anything found afterwards must come from
    // settling.
    unsentPlay.markSent();
    event.rules.settle(() => {});
    expect([run().needsSettling, unsentPlay.exists]).toEqual([false, false]);
  });

  it('is settled before the next round starts', async () => {
    handIn(4);
    await later(HOUR);
    const before = diamonds();
    run().startRound('byTap');
    expect([diamonds() - before, run().orders]).toEqual([1, 0]);
  });

  it('is settled if the player returns during the next event run', async () => {
    handIn(4);
    const before = diamonds();
    // The first run's round has not been settled when the second run begins, so gameStart has to
    // pay its reward before the record belongs to run 2.
    event.begin(2);
    event.rules.gameStart();
    expect([diamonds() - before, record().activityId, run().isStarted, run().orders]).toEqual([1, '2', false, 0]);
  });
});

it('resets the daily counters, even if the code was not loaded at midnight', async () => {
  event.rules.join();
  run().startRound('byTap');
  expect(record().dayTaskOpenCount).toBe(1);
  await later(DAY);
  event.stage.controller(WorkshopController).gameStart();
  expect(record().dayTaskOpenCount).toBe(0);
  // The player shares the result of yesterday's round today. This counts as today's share, so the next start must not
  // reset the counter.
  record().dayShareCount = 1;
  event.stage.controller(WorkshopController).gameStart();
  expect(record().dayShareCount).toBe(1);
});
