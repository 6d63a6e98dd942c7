import { PrizeBook } from '#activity/kit/PrizeBook';
import { packNumber } from '#config/packNumber';
import { PrefUtils } from '#framework/PrefUtils';

const KEY = 'scratch_get_rewards';

export interface FoundReward {
  /** A row of "scratchs". */
  readonly rewardId: string;
  /** In seconds of the server's clock. */
  readonly getTime: number;
}

/** What was found under the cells; this device remembers it, from run to run. */
export const foundRewards = new PrizeBook<FoundReward>({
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
