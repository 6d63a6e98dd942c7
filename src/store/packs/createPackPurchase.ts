import type { Purchase } from '#common/pay/buy';
import { drawRandomAmounts, withZodiacSigns } from '#common/rewards/bundles';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { type GiftModel, RandomitemModel, ZodiacModel } from '#config/generated/models';
import { EnRewardType as Kind, EnPayPointType as Point, type RewardItem } from '#schema/pb';
import { orderDelivered } from '../delivery/paidMoments';

interface Choice {
  readonly point?: Point;
  /** Ids of the signs of the zodiac that the player has chosen. */
  readonly signs?: readonly string[];
}

/**
 * Random signs of the zodiac, by pack id. They stay the same until the purchase is delivered, so that a second tap
 * repeats the same purchase and the player pays only once.
 */
const randomSigns = new Map<string, readonly string[]>();
orderDelivered.attach('packSale', ({ pid }) => void randomSigns.delete(pid));

const contains = (rewards: readonly RewardItem[], kind: Kind): boolean => rewards.some(({ type }) => type === kind);

/**
 * Returns the data for the purchase of a pack. It includes the random amounts and the signs of the zodiac that the pack
 * contains.
 */
export function createPackPurchase(
  { id, price, giftname: name, props }: GiftModel,
  { point = Point.POINT_GIFT, signs = [] }: Choice = {},
): Purchase {
  const contents = convertConfigPropsToPbDatas(props);
  const purchase = { point, id, price, name, count: contents.length };
  if (contains(contents, Kind.REWARD_TYPE_RANDOM_SOURCE)) {
    const rewards = drawRandomAmounts(contents, (row) => RandomitemModel.getModelById(row));
    return { ...purchase, point: Point.RANDOM_GIFT, rewards };
  }
  if (!contains(contents, Kind.REWARD_TYPE_ZODIAC_FREE_BOX)) return purchase;
  const picked = [...signs, ...signsByChance(id, contents)];
  return {
    ...purchase,
    rewards: withZodiacSigns(contents, picked, ZodiacModel.modelsArray).filter(
      ({ type }) => type === Kind.REWARD_TYPE_ZODIAC,
    ),
  };
}

function signsByChance(pack: string, contents: readonly RewardItem[]): readonly string[] {
  const free = contents.filter(({ type }) => type === Kind.REWARD_TYPE_ZODIAC_FREE_BOX);
  const signs = randomSigns.get(pack) ?? withZodiacSigns(free, [], ZodiacModel.modelsArray).map(({ itemId }) => itemId);
  randomSigns.set(pack, signs);
  return signs;
}
