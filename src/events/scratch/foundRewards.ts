import { RewardHistory } from '#activity/kit/pages/RewardHistory';
import { packNumber } from '#config/packNumber';
import { PrefUtils } from '#framework/host/PrefUtils';

const KEY = 'scratch_get_rewards';

export interface FoundReward {
  /** ID of a row in the table "scratchs". */
  readonly rewardId: string;
  /** Unix time in seconds when the player found the reward. */
  readonly getTime: number;
}

/** The latest rewards that the player has found. They are stored on this device, and kept between event runs. */
export const foundRewards = new RewardHistory<FoundReward>({
  entries: () =>
    PrefUtils.getString(KEY)
      .split(',')
      .map((entry) => entry.split('|'))
      .flatMap(([rewardId, time]) => (rewardId ? { rewardId, getTime: Number(time) } : [])),
  write: (entries) => PrefUtils.setString(KEY, entries.map(({ rewardId, getTime }) => `${rewardId}|${getTime}`).join()),
  get most() {
    return packNumber('scratchPrizesKept');
  },
});
