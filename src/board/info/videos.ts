import { Entry } from '#framework/Entry';
import type { RewardAdSpot } from '#platform/RewardAdSpot';

interface Videos {
  getHasVideoAd(): boolean;
  getHasVideoByAdSpot(spot: RewardAdSpot): boolean;
  showRewardAd(spot: RewardAdSpot, answer: (watched: boolean) => void): void;
}

/** Rewarded videos; without them nothing is offered for one. */
export const videos = (): Videos | undefined => Entry.getManagerByName<Videos>('GameAdManager');

export const canWatchAd = (spot: RewardAdSpot): boolean => videos()?.getHasVideoByAdSpot(spot) ?? false;
