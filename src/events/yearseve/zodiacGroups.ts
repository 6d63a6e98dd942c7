import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { ZodiacGroupModel } from '#config/generated/models';
import type { RewardItem } from '#schema/pb';

/* Which signs belong together, and what they bring. */

/** All signs of the zodiac: the dragon comes for them. */
export const FULL_COUNT = 12;
/** The sign of the present year. */
export const NOW_YEAR_ID = '2110005';
/** Stands for the members of the row that pays for signs which do not belong together. */
const NO_GROUP = '0';

export const isForSingleSigns = ({ groupId }: ZodiacGroupModel): boolean =>
  groupId.length < 2 && groupId.includes(NO_GROUP);

export const isFull = ({ groupId }: ZodiacGroupModel): boolean => groupId.length >= FULL_COUNT;

/** In whatever order they were chosen. */
export const groupOf = (signs: readonly string[]): ZodiacGroupModel | undefined =>
  ZodiacGroupModel.modelsArray.find(
    ({ groupId }) => groupId.length === signs.length && groupId.every((sign) => signs.includes(sign)),
  );

/** What these signs bring together; the common gift comes once for each. */
export function giftsFor(signs: readonly string[]): RewardItem[] {
  const group = groupOf(signs);
  if (group) return convertConfigPropsToPbDatas(group.reward);
  const common = convertConfigPropsToPbDatas(ZodiacGroupModel.modelsArray.find(isForSingleSigns)?.reward ?? '');
  return common.map((reward) => ({ ...reward, amount: reward.amount * signs.length }));
}
