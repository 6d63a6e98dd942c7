import { Entry } from '#framework/Entry';
import type { RewardAdSpot } from '#platform/RewardAdSpot';

export const getVideoManager = () => Entry.getManager('GameAdManager');

export const canWatchAd = (spot: RewardAdSpot): boolean => getVideoManager()?.getHasVideoByAdSpot(spot) ?? false;

const canSkipVideos = (): boolean => Entry.getController('StoreHotSaleController')?.canSkipAd() ?? false;

/**
 * Like `canWatchAd()`, but always true for players with a special card that replaces videos, even if the daily limit is
 * reached.
 */
export const canWatchOrSkip = (spot: RewardAdSpot): boolean => canSkipVideos() || canWatchAd(spot);

/** Like `showRewardAd()`, but players with a special card that replaces videos get the reward at once. */
export function watchOrSkip(spot: RewardAdSpot, callback: (watched: boolean) => void): void {
  if (canSkipVideos()) callback(true);
  else getVideoManager()?.showRewardAd(spot, callback);
}
