import type { EnRewardType, RewardItem } from '#schema/pb';
import type { SaveChange } from './SaveChange';

/** Adds a reward to the part of the save that stores its type: `change.open(Part.X, XSchema)`. */
export type RewardAdder = (change: SaveChange, reward: RewardItem) => void;

/**
 * Functions for rewards of live events. To add one: `rewardAdders.set(EnRewardType.X, (change, reward) => ...)` in the
 * file with the event's requests. Then packs, codes and rankings can contain this reward.
 */
export const rewardAdders = new Map<EnRewardType, RewardAdder>();
