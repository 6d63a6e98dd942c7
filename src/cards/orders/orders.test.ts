/*
 * Tests when card orders are offered, replaced and ended, by driving the TaskManager and reading
 * the orders in progress from its handlers. The setup opens a season, creates the manager and
 * enters the main board, which requests the first orders. The tests then complete orders, change
 * the level or move the time. The event and the manager are shared variables that the setup
 * replaces before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BoardController } from '#board/registry/BoardController';
import { LimitCardBoxTaskModel, MainCardBoxTaskModel } from '#config/generated/models';
import { TaskType } from '#data/enums/TaskType';
import { BoardType } from '#framework/constants/BoardType';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType } from '#schema/pb';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskManager } from '#tasks/TaskManager';
import { CardController } from '../CardController';
import '../UserCardDataModel';
import './MainCardTaskHandler';
import { MatchCardTaskHandler } from './MatchCardTaskHandler';

const HOUR = 3600;
let event: OpenEvent<CardController>;
let orders: TaskManager;

const doing = (type: TaskType) => orders.getTaskHandler(type)?.getDoingTasks() ?? [];
/**
 * The mocked getter makes code that reads BoardController.curBoardType see the same board that
 * onEnterTaskView() is given.
 */
const enter = (board: BoardType) => {
  vi.spyOn(BoardController, 'curBoardType', 'get').mockReturnValue(board);
  orders.onEnterTaskView(board);
  for (const type of [TaskType.MainCardTask, TaskType.MatchCardTask]) orders.getNextTasks(type);
};
/** Completes an order and requests the next ones. */
function complete(order: BaseTask | undefined): void {
  if (!order) expect.fail('expected an order to complete, but found none');
  orders.onTaskComplete(order, { x: 0, y: 0 });
  orders.setTaskComplete(order.taskId, order.taskType);
  orders.getNextTasks(undefined, order.taskId);
}
const completeMain = (count: number) => {
  // The list is read anew in each pass, because the order completed before is no longer in it. If
  // the list runs empty, complete() fails the test.
  for (let i = 0; i < count; i++) complete(doing(TaskType.MainCardTask)[0]);
};

beforeEach(() => {
  vi.restoreAllMocks();
  event = openEvent(CardController);
  // The season lasts 48 hours from now, so hour 47 in the last test is still inside it and hour 49
  // is after its end.
  const [startTime, endTime] = [TickManager.timestamp, TickManager.timestamp + 48 * HOUR];
  const windows = { startTime, endTime, startShowTime: startTime, endShowTime: endTime };
  const type = EnActivityType.ACTIVITY_TYPE_MATCH_CARD;
  ActivityManager.data = [{ activityId: '2801', type, activityParam: 's0002', ...windows }];
  event.stage.entry.getManager(ActivityManager)?.onInit();
  event.rules.setupCurMatchData();
  orders = event.stage.entry.addManager(TaskManager);
  orders.initTasks();
  // Emptied so that the tests don't depend on the items that the tables name. This must come
  // before enter(), which requests the first orders.
  for (const row of [...MainCardBoxTaskModel.modelsArray, ...LimitCardBoxTaskModel.modelsArray]) row.unlockItems = [];
  enter(BoardType.MAIN);
});

const groupOf = ({ taskId }: BaseTask) => MainCardBoxTaskModel.getModelById(taskId)?.taskgroup;

it('keeps one order of each group, and replaces a completed one with another of its group', () => {
  const groups = new Set(MainCardBoxTaskModel.modelsArray.map(({ taskgroup }) => taskgroup));
  const first = doing(TaskType.MainCardTask);
  // Sorted lists are compared instead of sets, so a group with two orders fails too.
  expect(first.map(groupOf).sort()).toEqual([...groups].sort());
  const [done] = first;
  complete(done);
  const next = doing(TaskType.MainCardTask);
  expect(next.map(groupOf).sort()).toEqual([...groups].sort());
  // The check of the groups alone would also pass if the completed order had stayed in the list.
  expect(next).not.toContain(done);
});

it('offers card orders only from level 18, and only on the main board and the chef board', () => {
  event.save.playerData.level = 17;
  expect(orders.getAllDoingTasks(BoardType.MAIN)).toEqual([]);
  event.save.playerData.level = 18;
  expect(orders.getAllDoingTasks(BoardType.MAIN).length).toBeGreaterThan(0);
  expect(orders.getAllDoingTasks(BoardType.CUP)).toEqual([]);
});

it('offers a season order after every four other orders', () => {
  const season = () => doing(TaskType.MatchCardTask);
  completeMain(3);
  expect(season()).toEqual([]);
  completeMain(1);
  expect(season()).toHaveLength(1);
  // Orders completed while a season order is open don't count towards the next one. If these five
  // counted, a new season order would be there before the three below are completed.
  completeMain(5);
  complete(season()[0]);
  completeMain(3);
  expect(season()).toEqual([]);
  completeMain(1);
  expect(season()).toHaveLength(1);
});

it('ends a season order with its season at the latest, and removes it from the save', async () => {
  await event.at(47);
  completeMain(4);
  const handler = orders.getTaskHandler(TaskType.MatchCardTask);
  if (!(handler instanceof MatchCardTaskHandler)) expect.fail();
  const [order] = handler.getDoingTasks();
  expect(order && handler.getTaskLimitedTimeData(order)?.timestamp).toBe(event.rules.curMatchEndTime);
  expect(orders.needAskKeepTask()).toBe(false);
  await event.at(49);
  // The season is set up again before the checks, so they don't show whether the passing of time
  // alone removes the order.
  event.rules.setupCurMatchData();
  expect([handler.getDoingTasks(), orders.needAskKeepTask()]).toEqual([[], false]);
  // Checked apart from the handler, because an order that is gone from the handler's list could
  // still be in the save and return with the next load.
  expect(event.save.taskData.getNormalTaskData().getDoingTasks(TaskType.MatchCardTask)).toEqual([]);
});
