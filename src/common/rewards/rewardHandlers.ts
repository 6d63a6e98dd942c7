import type { GetType } from '#data/GetType';
import { Entry } from '#framework/Entry';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';

/** Puts a kind of reward into a record of its own, which it may not have at all times. */
export interface RewardHandler {
  canTake(reward: RewardItem): boolean;
  take(reward: RewardItem, getType?: GetType): void;
}

const passes = () => Entry.getController('PassCardController');

/** Rewards that need the code of a feature, and often a run of its event. Paid ones wait for it. */
const takers = new Map<Kind, RewardHandler | undefined>([
  [
    Kind.REWARD_TYPE_NATIONAL_PASS,
    { canTake: (reward) => passes()?.canTake(reward) ?? false, take: (reward) => passes()?.takePassCard(reward) },
  ],
  // These events bring their own.
  [Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE, undefined],
  [Kind.REWARD_TYPE_FORTUNATE_CAT, undefined],
  [Kind.REWARD_TYPE_ZODIAC, undefined],
]);

const awaited = new Set<Kind>();

/** For an event that is in the list above. */
export function registerRewardHandler(kind: Kind, taker: RewardHandler): void {
  takers.set(kind, taker);
}

export const rewardHandlerOf = (kind: Kind): RewardHandler | undefined => takers.get(kind);

export const canBeGranted = (reward: RewardItem): boolean =>
  !takers.has(reward.type) || rewardHandlerOf(reward.type)?.canTake(reward) === true;

/** Notes which goods of the paid orders find nobody to take them. */
export function recordUndeliverable(rewards: readonly RewardItem[]): void {
  awaited.clear();
  for (const reward of rewards) if (!canBeGranted(reward)) awaited.add(reward.type);
}

/** For the `until` of a live event's "feature.ts": something was paid that only this event can take. */
export const hasPaidButUndelivered = (kind: Kind): boolean => awaited.has(kind);

export const hasUndeliverable = (): boolean => awaited.size > 0;
