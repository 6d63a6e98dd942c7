import { drawByWeight } from '#activity/kit/rules/drawByWeight';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { LuckyCatModel } from '#config/generated/models';
import type { RewardItem } from '#schema/pb';

/*
 * The possible rewards of the lucky cat. The table has one row for each level of the cat, and the id of the row ends
 * with this level.
 */

interface Gift {
  readonly bundle: string;
  readonly reward: RewardItem;
  readonly weight: number;
}

export const CAT_LEVELS = [1, 2, 3] as const;

export const giftsOf = (level: number): readonly Gift[] => {
  const row = LuckyCatModel.modelsArray.find(({ id }) => id.endsWith(String(level)));
  return (row?.giftSet ?? []).flatMap((gift) => {
    const [bundle = '', weight] = gift.split('_');
    const [reward] = convertConfigPropsToPbDatas(bundle);
    return reward ? [{ bundle, reward, weight: Number(weight) || 0 }] : [];
  });
};

/** Draws a reward by its weight. If no reward has a weight, returns the second one, or the only one. */
export function drawGift(level: number): RewardItem | undefined {
  const gifts = giftsOf(level);
  const isOpen = gifts.some(({ weight }) => weight > 0);
  return (isOpen ? drawByWeight(gifts, ({ weight }) => weight) : (gifts[1] ?? gifts[0]))?.reward;
}
