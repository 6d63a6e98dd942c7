import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { type SkyTaskRow, SkyTaskType } from '#config/skyTaskAt';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { RewardManager } from '#shell/rewards/RewardManager';
import { showAlternately } from '#shell/rewards/showAlternately';

/**
 * Shows the description and the rewards of a task in the nodes "name", "reward" and "count". `nameSuffix` is added to
 * these names, for example "_1".
 */
export function showTask(view: BaseView, { taskType, condition, rewardId }: SkyTaskRow, nameSuffix = ''): void {
  const [, goal] = condition;
  const key = taskType !== SkyTaskType.RANK ? 'sky_task_3' : goal === 1 ? 'sky_task_1' : 'sky_task_2';
  view.setText(`name${nameSuffix}`, i18nManager.getLabel(key, condition.map(String)));
  const picture = view.getComponentWithName(`reward${nameSuffix}`, Sprite);
  showAlternately(picture, FunctionsUtils.convertConfigPropsToPbDatas(rewardId), (reward) => {
    RewardManager.showReward(picture, reward);
    view.setText(`count${nameSuffix}`, `x${reward?.amount ?? 0}`);
  });
}

/** Shows the progress of a task on a bar and in a label. Returns true if the task is finished. */
export function showProgress(view: BaseView, bar: string, label: string, task: SkyTaskRow | undefined): boolean {
  const done = task ? (Entry.getController('SkyTaskController')?.progressOf(task) ?? 0) : 0;
  const goal = task?.condition[0] ?? 1;
  const gauge = view.getComponentWithName(bar, ProgressBar);
  if (gauge) gauge.progress = Math.min(1, done / goal);
  view.setText(label, `${done}/${goal}`);
  return done >= goal;
}
