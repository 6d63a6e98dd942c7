import { Entry } from '#framework/Entry';
import type { RewardAdSpot } from '#platform/RewardAdSpot';

/** Rewarded videos; without them nothing is offered for one. */
export const videos = () => Entry.getManager('GameAdManager');

export const canWatchAd = (spot: RewardAdSpot): boolean => videos()?.getHasVideoByAdSpot(spot) ?? false;
