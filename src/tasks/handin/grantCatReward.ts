import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/enums/GetType';
import type { Node } from '#engine/Node';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { RewardItem } from '#schema/pb';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { drawCatReward, mayHaveCat, starLevelOf } from '../cells/fortunateCat';
import type { BaseTask } from '../orders/BaseTask';
import type { OrderPayout } from '../payout/OrderPayout';

/** Shows the reward of the fortunate cat, and returns the node at which the reward's animation starts. */
export type ShowCatReward = (reward: RewardItem) => Node | undefined;

/** Grants the reward of the fortunate cat, if there is one. `payout` shows it later. */
export function grantCatReward(order: BaseTask, payout: OrderPayout, show?: ShowCatReward): void {
  const reward = mayHaveCat(order) ? drawCatReward.ask(starLevelOf(order)) : undefined;
  if (!reward) return;
  FunctionsUtils.takePbRewards([reward], GetType.FortunateCat);
  const picture = show?.(reward);
  payout.showLater((from) => FunctionsUtils.playGetRewardAnimation(reward, picture?.worldPosition ?? from));
}

/** Animates the cat. Returns the node at which its reward appears, or undefined if the cell shows no cat. */
export function showCat({ fortunateCatTaskIcon, fortunateCatTaskSpine }: BaseTaskBottom, reward: RewardItem) {
  void fortunateCatTaskIcon?.playShakingAnim(reward);
  playSound(AudioPath.PB_CAT_GET);
  fortunateCatTaskSpine?.playCatSpine();
  return fortunateCatTaskIcon?.targetItemTrans;
}
