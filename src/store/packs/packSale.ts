import type { Sale } from '#common/pay/buy';
import { drawSurprises, withSigns } from '#common/rewards/bundles';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { type GiftModel, RandomitemModel, ZodiacModel } from '#config/generated/models';
import { EnRewardType as Kind, EnPayPointType as Point, type RewardItem } from '#schema/pb';

interface Choice {
  readonly point?: Point;
  /** Signs of the zodiac that the player has picked. */
  readonly signs?: readonly string[];
}

const holds = (rewards: readonly RewardItem[], kind: Kind): boolean => rewards.some(({ type }) => type === kind);

/**
 * A pack as it is ordered. What it leaves open goes with it: the picked signs, and surprises as they were drawn here, for
 * servers that leave the draw to the game.
 */
export function packSale(
  { id, price, giftname: name, props }: GiftModel,
  { point = Point.POINT_GIFT, signs = [] }: Choice = {},
): Sale {
  const contents = convertConfigPropsToPbDatas(props);
  const sale = { point, id, price, name, count: contents.length };
  if (holds(contents, Kind.REWARD_TYPE_RANDOM_SOURCE)) {
    const rewards = drawSurprises(contents, (row) => RandomitemModel.getModelById(row));
    return { ...sale, point: Point.RANDOM_GIFT, rewards };
  }
  if (!holds(contents, Kind.REWARD_TYPE_ZODIAC_FREE_BOX)) return sale;
  return {
    ...sale,
    rewards: withSigns(contents, signs, ZodiacModel.modelsArray).filter(({ type }) => type === Kind.REWARD_TYPE_ZODIAC),
  };
}
