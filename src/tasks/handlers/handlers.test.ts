/*
 * Drives the order handlers through TaskManager on a headless stage and checks both the offered
 * ids and the save. Each test fills the order table before initTasks, because the handlers read
 * their rows at that moment. Asking for the next orders also accepts them, so the sequence of
 * calls within a test matters.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { PackModel, SmartTaskModel } from '#config/generated/models';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { fillTable } from '#data/testing/testTables';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { orderRows, stageWithOrders } from '#hosts/headless/orderStage';
import type { TaskManager } from '../TaskManager';

let orders: TaskManager;

/**
 * Looked up on each call, because the save object can be replaced.
 */
const saved = () => PlayerManager.instance?.userData.taskData.getNormalTaskData();
const ids = (tasks: readonly { taskId: string }[]) => tasks.map(({ taskId }) => taskId);
/**
 * Not a pure query: the returned orders are accepted and occupy slots afterwards.
 */
const next = (type: TaskType, previous?: string) => ids(orders.getNextTasks(type, previous, BoardType.MAIN));
const now = (seconds: number) => TickManager.syncLocalTime(seconds);

beforeEach(() => {
  ({ orders } = stageWithOrders({ 30045: 1001, 30013: 180 }));
});

describe('main orders', () => {
  test('offers one order of each repeated group and fills up with others, starting after the group of the last order', () => {
    orderRows([
      { id: '1002', taskgroup: 1 },
      { id: '1001', taskgroup: 1 },
      { id: '2001', taskgroup: 2, Levelunlockid: 9 },
      { id: '3001', taskgroup: 3 },
      { id: '8001', taskgroup: 8 },
      { id: '8002', taskgroup: 8 },
      { id: '8003', taskgroup: 8, unlockId: ['1001'] },
      { id: '9', taskgroup: 0 },
    ]);
    orders.initTasks();
    // 2001 asks for level 9 and 8003 still needs 1001. Group 1 gives only 1001 although 1002 is
    // listed first, while group 8 gives two orders.
    expect(next(TaskType.MainTask)).toEqual(['1001', '3001', '8001', '8002']);
    expect(next(TaskType.MainTask)).toEqual([]);
    orders.setTaskComplete('1001', TaskType.MainTask);
    orders.setTaskComplete('3001', TaskType.MainTask);
    // The search starts after group 3, so 8003, unlocked by 1001, comes before 1002 from group 1.
    expect(next(TaskType.MainTask, '3001')).toEqual(['8003', '1002']);
    expect(next(TaskType.MainTask, 'unknown')).toEqual([]);
  });

  test('repeats a completed group, starting after its round order', () => {
    orderRows(['1001', '1002', '1003'].map((id) => ({ id, taskgroup: 1 })));
    orders.initTasks();
    const main = orders.getTaskHandler(TaskType.MainTask);
    for (const id of ['1001', '1002', '1003']) main?.setTaskStateWithId(id, TaskState.CompleteTask);
    // tryRoundGroup is not part of the base handler type, hence the cast. If the method were
    // absent, the result would be undefined and the check would fail.
    expect((main as { tryRoundGroup?(): number[] }).tryRoundGroup?.()).toEqual([1]);
    // After the reset only 1001 still counts as completed, so the group continues with 1002.
    expect([saved()?.getCompletedTasks(TaskType.MainTask), next(TaskType.MainTask)]).toEqual([['1001'], ['1002']]);
  });

  test('offers the order for the bag again if the player has lost the bag', () => {
    orderRows([{ id: '49999', taskgroup: 9, rewardItems: ['10241'] }]);
    // Written before initTasks, so that registration restores the order as completed and the bag
    // check then finds no bag.
    saved()?.updateTaskState('49999', TaskType.MainTask, TaskState.CompleteTask, true);
    orders.initTasks();
    expect(next(TaskType.MainTask)).toEqual(['49999']);
  });
});

test('offers a side order when the main order that unlocks it is completed', () => {
  orderRows([
    { id: '1', taskgroup: 9 },
    { id: '48001', taskType: 2, unlockId: ['1'] },
    { id: '48002', taskType: 2, unlockId: ['1', '2'] },
  ]);
  orders.initTasks();
  expect(next(TaskType.SublineTask)).toEqual([]);
  orders.setTaskComplete('1', TaskType.MainTask);
  // 48001 is unlocked by now, but it does not require order 7, so it is filtered out and the slot
  // stays free.
  expect(next(TaskType.SublineTask, '7')).toEqual([]);
  // 48002 stays locked, because it also needs order 2.
  expect(next(TaskType.SublineTask, '1')).toEqual(['48001']);
});

test('offers small orders if no main order was accepted for a while, and does not save them as completed', () => {
  orderRows([
    { id: '1', taskgroup: 9 },
    { id: '40001', taskType: 3 },
    { id: '40002', taskType: 3 },
  ]);
  now(1000);
  orders.initTasks();
  // Accepting a main order saves the accept time 1000. Without such a time no small order is
  // offered at all.
  next(TaskType.MainTask);
  now(1179);
  // 179 seconds have passed, one less than the pause. At 180 the check lets the orders through.
  expect(next(TaskType.RandomLowlyTask)).toEqual([]);
  now(1180);
  // Sorted because the handler shuffles its candidates.
  expect(next(TaskType.RandomLowlyTask).sort()).toEqual(['40001', '40002']);
  orders.setTaskComplete('40001', TaskType.RandomLowlyTask);
  expect(saved()?.getCompletedTasks(TaskType.RandomLowlyTask)).toEqual([]);
  // 40002 is still accepted, so 40001, which went back to the unaccepted state, is the only
  // candidate.
  expect(next(TaskType.RandomLowlyTask)).toEqual(['40001']);
});

test('offers no main order if the setting for their number is missing', () => {
  // Empties the settings after the stage was built, which leaves the main orders without a slot.
  fillTable(PackModel, []);
  orderRows([{ id: '1', taskgroup: 9 }]);
  orders.initTasks();
  expect(next(TaskType.MainTask)).toEqual([]);
});

test('keeps the sequence of the orders after a restart', () => {
  orderRows([
    { id: '1', taskgroup: 9, unlockId: ['3'] },
    { id: '2', taskgroup: 9 },
    { id: '3', taskgroup: 9 },
    { id: '4', taskgroup: 9 },
  ]);
  orders.initTasks();
  next(TaskType.MainTask);
  orders.setTaskComplete('3', TaskType.MainTask);
  // Order 1 is unlocked by order 3 and accepted last, which gives 2, 4, 1. The table alone would
  // give 1, 2, 4.
  next(TaskType.MainTask, '3');
  const before = ids(orders.getSortAllDoingTasks(BoardType.MAIN));
  // Imitates a restart: the orders leave memory, but their saved states stay.
  orders.getTaskHandler(TaskType.MainTask)?.clearTasks();
  orders.initTasks();
  expect([before, ids(orders.getSortAllDoingTasks(BoardType.MAIN))]).toEqual([
    ['2', '4', '1'],
    ['2', '4', '1'],
  ]);
});

test('updates the orders when the server has corrected the save', () => {
  // Without smart orders, the final list can contain only orders from the rows below.
  fillTable(SmartTaskModel, []);
  orderRows([
    { id: '1', taskgroup: 9 },
    { id: '2', taskgroup: 9 },
    // Small orders are saved only while they are accepted.
    { id: '40001', taskType: 3 },
  ]);
  orders.initTasks();
  next(TaskType.MainTask);
  // Replaces the local progress: order 1 is no longer accepted in the save, order 2 still is, and
  // 40001 is accepted only there.
  saved()?.override([]);
  saved()?.updateTaskState('2', TaskType.MainTask, TaskState.DoTasking, true);
  saved()?.updateTaskState('40001', TaskType.RandomLowlyTask, TaskState.DoTasking, true);
  EventManager.instance?.dispatchEvent(EventName.USER_DATA_UPDATE);
  // An accepted state in the save is adopted even for small orders, whose other states are not
  // saved.
  expect(ids(orders.getAllDoingTasks(BoardType.MAIN))).toEqual(['2', '40001']);
});
