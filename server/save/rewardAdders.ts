import type { EnRewardType, RewardItem } from '#schema/pb';
import type { SaveChange } from './SaveChange';

/** Function that adds a reward of one type to a save. `change.open('cardData')` returns a part of the save. */
export type RewardAdder = (change: SaveChange, reward: RewardItem) => void;

/**
 * Functions for rewards of live events, by reward type.
 * To add one, call `rewardAdders.set(EnRewardType.X, (change, reward) => ...)` in the file with the event's requests.
 */
export const rewardAdders = new Map<EnRewardType, RewardAdder>();
