import { BoardController } from '#board/registry/BoardController';
import { PlayerManager } from '#data/PlayerManager';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { type EventParameters, trackEvent } from '#framework/trackEvent';
import type { PassCardData } from '#schema/pb';
import type { BaseTask } from '../orders/BaseTask';

/** Reports a completed order. */
export function trackOrder({ taskId, taskType }: BaseTask): void {
  trackEvent('TaskLevel', { task_id: taskId, task_time: localTime() });
  const report = REPORTS[taskType]?.(taskId);
  if (report) trackEvent(...report);
  if (BoardController.curBoardType === BoardType.CHEF) trackChefOrder(taskId, taskType);
}

type Report = readonly [name: string, parameters: EventParameters];

const REPORTS: Readonly<Partial<Record<TaskType, (taskId: string) => Report | undefined>>> = {
  [TaskType.MainCardTask]: (task_id) => ['main_card_task', { task_id }],
  [TaskType.MatchCardTask]: (task_id) => ['limit_card_task', { task_id, leave_time: secondsLeft(task_id) }],
  [TaskType.CupTask]: (task_id) => ['levelChallenge_task_finish', { ...cupState(), task_id }],
  [TaskType.CupSmartTask]: (task_id) => ['levelChallenge_task_finish', { ...cupState(), task_id }],
  [TaskType.CupLimitTask]: (task_id) => [
    'levelChallenge_limitedtask_finish',
    { ...cupState(), passcard_level: String(cupPass()?.levels ?? ''), task_id },
  ],
  [TaskType.EntrustTask](taskId) {
    const commissions = Entry.getController('EntrustController');
    commissions?.trackEntrustTaskFinish(taskId);
    return undefined;
  },
};

const CHEF_KINDS: Readonly<Partial<Record<TaskType, number>>> = {
  [TaskType.ChefSmartTask]: 5,
  [TaskType.ChefLimitedTask]: 4,
  [TaskType.MainCardTask]: 2,
  [TaskType.MatchCardTask]: 3,
};

function trackChefOrder(task_id: string, type: TaskType): void {
  const pass = Entry.getController('ChefPassCardViewController')?.passCardData;
  trackEvent('activity_task_finish', {
    activity_name: 'cook',
    task_id,
    task_type: CHEF_KINDS[type] ?? 1,
    current_item_num: pass?.exp ?? 0,
  });
}

const held = (type: ResourceType): number => PlayerManager.instance?.userResData.getResourceByType(type) ?? 0;

function secondsLeft(taskId: string): number {
  const handler = Entry.getManager('TaskManager')?.getTaskHandler(TaskType.MatchCardTask);
  const task = handler?.getTaskById(taskId);
  return ((task && handler?.getTaskLimitedTimeData(task)?.timestamp) ?? 0) - TickManager.timestamp;
}

const cupState = (): EventParameters => ({
  activity_name: Entry.getController('CupController')?.getActivityName() ?? '',
  current_star_num: held(BoardController.currentStarResourceType),
  current_item_num: cupPass()?.exp ?? 0,
  current_energy_num: held(ResourceType.Power),
});

function cupPass(): PassCardData | undefined {
  const cupId = Entry.getController('CupController')?.userCupData?.curCupId;
  const passes = Entry.getController('SummerPasscardViewController');
  return cupId === undefined ? undefined : passes?.getPasscardDataByCupId(cupId);
}

/** On the player's own clock: 2024.1.5 9:3:7 */
function localTime(): string {
  const date = new Date(TickManager.timestamp * 1000);
  const day = [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('.');
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].join(':')}`;
}
