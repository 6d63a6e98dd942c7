import { BoardController } from '#board/registry/BoardController';
import { orderShareOf } from '../payout/orderShares';
import { TaskRewardType as Type } from '../TaskInterface';

/** The picture of a reward in the atlas of the orders; empty for things that have their own. */
export function rewardImageName(type: Type): string {
  if (type === Type.RewardStar) return `res_${BoardController.currentStarResourceType}`;
  if (type === Type.RewardDiamond) return 'res_2';
  return orderShareOf(type)?.picture ?? '';
}
