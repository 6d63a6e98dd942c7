import { Entry } from '#framework/Entry';
import type { RewardAdSpot } from '#platform/RewardAdSpot';

/** Rewarded videos; without them nothing is offered for one. */
export const videos = () => Entry.getManager('GameAdManager');

export const canWatchAd = (spot: RewardAdSpot): boolean => videos()?.getHasVideoByAdSpot(spot) ?? false;

const hasCard = (): boolean => Entry.getController('StoreHotSaleController')?.canSkipAd() ?? false;

/** As `canWatchAd`, for goods that a card against videos gives at once: the day's limit is not for its owner. */
export const canWatchOrSkip = (spot: RewardAdSpot): boolean => hasCard() || canWatchAd(spot);

/** As `showRewardAd`, which never answers at the limit of the day. */
export function watchOrSkip(spot: RewardAdSpot, callback: (watched: boolean) => void): void {
  if (hasCard()) callback(true);
  else videos()?.showRewardAd(spot, callback);
}
