import { BoardController } from '#board/registry/BoardController';
import { orderShareOf } from '../payout/orderShares';
import { TaskRewardType as Type } from '../TaskInterface';

/** Name of the reward's picture in the atlas of the orders. "" if the atlas has none for it. */
export function rewardImageName(type: Type): string {
  if (type === Type.RewardStar) return `res_${BoardController.currentStarResourceType}`;
  if (type === Type.RewardDiamond) return 'res_2';
  return orderShareOf(type)?.picture ?? '';
}
