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

/** Shows what the fortunate cat has brought, and gives the picture from which it flies. */
export type ShowCatReward = (gift: RewardItem) => Node | undefined;

/** The fortunate cat adds a reward of its own, whether somebody sees it or not: saved with the order's, shown after them. */
export function grantCatReward(order: BaseTask, payment: OrderPayout, show?: ShowCatReward): void {
  const gift = mayHaveCat(order) ? drawCatReward.ask(starLevelOf(order)) : undefined;
  if (!gift) return;
  FunctionsUtils.takePbRewards([gift], GetType.FortunateCat);
  const picture = show?.(gift);
  payment.showLater((from) => FunctionsUtils.playGetRewardAnimation(gift, picture?.worldPosition ?? from));
}

/** The picture may not have come yet. */
export function showCat({ fortunateCatTaskIcon, fortunateCatTaskSpine }: BaseTaskBottom, gift: RewardItem) {
  void fortunateCatTaskIcon?.playShakingAnim(gift);
  playSound(AudioPath.PB_CAT_GET);
  fortunateCatTaskSpine?.playCatSpine();
  return fortunateCatTaskIcon?.targetItemTrans;
}
