import type { Sale } from '#common/pay/buy';
import { drawSurprises } from '#common/rewards/bundles';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { type GiftModel, RandomitemModel } from '#config/generated/models';
import { EnRewardType as Kind, EnPayPointType as Point } from '#schema/pb';

/** A pack as it is ordered. One with a surprise says what was drawn, for servers that leave the draw to the game. */
export function packSale({ id, price, giftname: name, props }: GiftModel, point = Point.POINT_GIFT): Sale {
  const contents = convertConfigPropsToPbDatas(props);
  const sale = { point, id, price, name, count: contents.length };
  if (!contents.some(({ type }) => type === Kind.REWARD_TYPE_RANDOM_SOURCE)) return sale;
  const rewards = drawSurprises(contents, (row) => RandomitemModel.getModelById(row));
  return { ...sale, point: Point.RANDOM_GIFT, rewards };
}
