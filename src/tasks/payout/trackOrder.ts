/*
 * Sends one analytics event for every completed order and a further one for some types, then emits
 * `orderReported`. The times come from `TickManager`, whose timestamp is in seconds.
 */
import { TaskType } from '#data/enums/TaskType';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { orderReported } from '../orderMoments';
import type { BaseTask } from '../orders/BaseTask';

/** Reports a completed order to analytics. */
export function trackOrder(order: BaseTask): void {
  const { taskId: task_id, taskType } = order;
  trackEvent('TaskLevel', { task_id, task_time: localTime() });
  if (taskType === TaskType.MainCardTask) trackEvent('main_card_task', { task_id });
  if (taskType === TaskType.MatchCardTask) trackEvent('limit_card_task', { task_id, leave_time: secondsLeft(task_id) });
  if (taskType === TaskType.EntrustTask) Entry.getController('EntrustController')?.trackEntrustTaskFinish(task_id);
  orderReported.emit(order);
}

function secondsLeft(taskId: string): number {
  const handler = Entry.getManager('TaskManager')?.getTaskHandler(TaskType.MatchCardTask);
  const task = handler?.getTaskById(taskId);
  // With an end at 1000 and a current time of 940, this gives 60. The handler must still know the
  // order: otherwise the end counts as 0, and the result is the negative current time.
  return ((task && handler?.getTaskLimitedTimeData(task)?.timestamp) ?? 0) - TickManager.timestamp;
}

/** Date and time in the time zone of the device, such as "2024.1.5 9:3:7". */
function localTime(): string {
  // `Date` expects milliseconds, hence the factor 1000.
  const date = new Date(TickManager.timestamp * 1000);
  const day = [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('.');
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].join(':')}`;
}
