/*
 * Filters orders by type, then collects figures from the current cup's pass and the player's
 * resources for one tracking event. It changes no state, and missing data becomes 0 or an empty
 * name, so the report is still sent.
 */
import { BoardController } from '#board/registry/BoardController';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BaseTask } from '#tasks/orders/BaseTask';

/** If the order belongs to a cup, reports it with the player's progress in this cup. */
export function reportOrder({ taskId: task_id, taskType }: BaseTask): void {
  const isLimited = taskType === TaskType.CupLimitTask;
  if (!isLimited && taskType !== TaskType.CupTask && taskType !== TaskType.CupSmartTask) return;
  const cups = Entry.getController('CupController');
  const cupId = cups?.userCupData?.curCupId;
  // Without a current cup the pass is not looked up, and its points count as 0.
  const pass =
    cupId === undefined
      ? undefined
      : Entry.getController('SummerPasscardViewController')?.getPasscardDataByCupId(cupId);
  // Spreading false adds nothing, so other orders lack `passcard_level` entirely instead of
  // reporting 0.
  trackEvent(isLimited ? 'levelChallenge_limitedtask_finish' : 'levelChallenge_task_finish', {
    activity_name: cups?.getActivityName() ?? '',
    current_star_num: held(BoardController.currentStarResourceType),
    current_item_num: pass?.exp ?? 0,
    current_energy_num: held(ResourceType.Power),
    ...(isLimited && { passcard_level: pass?.levels ?? 0 }),
    task_id,
  });
}

const held = (type: ResourceType): number => PlayerManager.instance?.userResData.getResourceByType(type) ?? 0;
