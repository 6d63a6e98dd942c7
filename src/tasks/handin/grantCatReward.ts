import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import type { Node } from '#engine/Node';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import type { RewardItem } from '#schema/pb';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { drawCatReward, mayHaveCat, starLevelOf } from '../cells/fortunateCat';
import type { BaseTask } from '../orders/BaseTask';
import type { OrderPayout } from '../payout/OrderPayout';

/** Shows the reward of the fortunate cat, and returns the node at which the reward's animation starts. */
export type ShowCatReward = (gift: RewardItem) => Node | undefined;

/** Grants the reward of the fortunate cat, if there is one. `payout` shows it later. */
export function grantCatReward(order: BaseTask, payout: OrderPayout, show?: ShowCatReward): void {
  const gift = mayHaveCat(order) ? drawCatReward.ask(starLevelOf(order)) : undefined;
  if (!gift) return;
  FunctionsUtils.takePbRewards([gift], GetType.FortunateCat);
  const picture = show?.(gift);
  payout.showLater((from) => FunctionsUtils.playGetRewardAnimation(gift, picture?.worldPosition ?? from));
}

/** Animates the cat. Returns the node at which its reward appears, or undefined if the cell shows no cat. */
export function showCat({ fortunateCatTaskIcon, fortunateCatTaskSpine }: BaseTaskBottom, gift: RewardItem) {
  void fortunateCatTaskIcon?.playShakingAnim(gift);
  playSound(AudioPath.PB_CAT_GET);
  fortunateCatTaskSpine?.playCatSpine();
  return fortunateCatTaskIcon?.targetItemTrans;
}
