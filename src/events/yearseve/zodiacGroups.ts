import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { ZodiacGroupModel } from '#config/generated/models';
import type { RewardItem } from '#schema/pb';

/* Groups of zodiac signs and their rewards. */

/** Number of signs in the zodiac. */
export const FULL_COUNT = 12;
/** ID of the dragon. In this event, it is always the sign of the current year. */
export const NOW_YEAR_ID = '2110005';
/** Value of `groupId` in the table row with the reward for single signs. */
const NO_GROUP = '0';

export const isForSingleSigns = ({ groupId }: ZodiacGroupModel): boolean =>
  groupId.length < 2 && groupId.includes(NO_GROUP);

export const isFull = ({ groupId }: ZodiacGroupModel): boolean => groupId.length >= FULL_COUNT;

/** Returns the group with exactly these signs, in any order, or undefined if they are not a group. */
export const groupOf = (signs: readonly string[]): ZodiacGroupModel | undefined =>
  ZodiacGroupModel.modelsArray.find(
    ({ groupId }) => groupId.length === signs.length && groupId.every((sign) => signs.includes(sign)),
  );

/** Returns the rewards for signs. Signs that are not a group give the normal reward for each sign. */
export function giftsFor(signs: readonly string[]): RewardItem[] {
  const group = groupOf(signs);
  if (group) return convertConfigPropsToPbDatas(group.reward);
  const common = convertConfigPropsToPbDatas(ZodiacGroupModel.modelsArray.find(isForSingleSigns)?.reward ?? '');
  return common.map((reward) => ({ ...reward, amount: reward.amount * signs.length }));
}
