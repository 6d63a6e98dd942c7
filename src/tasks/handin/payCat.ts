/*
 * Plays the cat's animations and sound, grants the reward that its icon holds at once, and
 * registers the reward's animation with `payment`.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { isCatWorking } from '../cells/fortunateCat';
import type { Payment } from '../payout/Payment';

/** The fortunate cat adds a reward of its own: drawn and saved with the order's, shown after them. */
export function payCat({ fortunateCatTaskIcon: icon, fortunateCatTaskSpine }: BaseTaskBottom, payment: Payment): void {
  if (!icon || !isCatWorking.ask()) return;
  void icon.playShakingAnim();
  playSound(AudioPath.PB_CAT_GET);
  fortunateCatTaskSpine?.playCatSpine();
  const { targetReward: reward } = icon;
  // The cat has already moved and made its sound by now; without a reward, nothing is granted or
  // registered.
  if (!reward) return;
  FunctionsUtils.takePbRewards([reward], GetType.FortunateCat);
  // The position is read when the callback runs, and `from` is used if the icon has no target
  // node.
  payment.later((from) => FunctionsUtils.playGetRewardAnimation(reward, icon.targetItemTrans?.worldPosition ?? from));
}
