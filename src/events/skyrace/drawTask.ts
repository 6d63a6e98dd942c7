/*
 * Fills in the name, reward picture and count of one task at a numbered place in any view that has
 * the matching nodes.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { type SkyTaskRow, SkyTaskType } from '#config/skyTaskAt';
import { Sprite } from '#engine/components/Sprite';
import { i18nManager } from '#framework/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { RewardManager } from '#shell/rewards/RewardManager';

/** What a task asks and pays: the nodes "name_1", "reward_1" and "count_1" of the place 1. */
export function drawTask(view: BaseView, place: number, { taskType, condition, rewardId }: SkyTaskRow): void {
  // Tasks of every type except RANK use the second text. The numbers in `condition` fill its
  // placeholders.
  const key = taskType === SkyTaskType.RANK ? 'sky_task_2' : 'sky_task_3';
  // Only the first reward of the bundle is drawn. An empty bundle gives no reward and the count
  // "x0".
  const [reward] = FunctionsUtils.convertConfigPropsToPbDatas(rewardId);
  view.setText(`name_${place}`, i18nManager.getLabel(key, condition.map(String)));
  RewardManager.showReward(view.getComponentWithName(`reward_${place}`, Sprite), reward);
  view.setText(`count_${place}`, `x${reward?.amount ?? 0}`);
}
