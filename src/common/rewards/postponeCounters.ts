import type { ResourceType } from '#framework/constants/ResourceDefine';
import type { RewardItem } from '#schema/pb';
import { resourceOfReward } from './rewardKinds';

/** Resources of all `postponeCounters` calls that have not ended. */
const postponed = new Set<readonly ResourceType[]>();

/**
 * Call this if the save already contains gains of these resources, but their animation to the status bar starts later.
 * The status bar does not add such gains to its counters until the returned function is called.
 */
export function postponeCounters(types: readonly ResourceType[]): () => void {
  const ownTypes = [...types];
  postponed.add(ownTypes);
  return () => void postponed.delete(ownTypes);
}

/** Does the same as `postponeCounters` for the resources among these rewards. */
export const postponeRewards = (rewards: readonly RewardItem[]): (() => void) =>
  postponeCounters(rewards.flatMap(({ type }) => resourceOfReward(type) ?? []));

/** True if a gain of this resource will be animated to the status bar later. */
export const isCounterPostponed = (type: ResourceType): boolean => [...postponed].some((types) => types.includes(type));
