import type { GetType } from '#data/enums/GetType';
import { Entry } from '#framework/Entry';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';

/** Grants one kind of reward. `canGrant` returns false if the reward can't be granted now. */
export interface RewardHandler {
  canGrant(reward: RewardItem): boolean;
  grant(reward: RewardItem, getType?: GetType): void;
}

const passes = () => Entry.getController('PassCardController');

const handlers = new Map<Kind, RewardHandler | undefined>([
  [
    Kind.REWARD_TYPE_NATIONAL_PASS,
    { canGrant: (reward) => passes()?.canTake(reward) ?? false, grant: (reward) => passes()?.takePassCard(reward) },
  ],
  // The handlers of these kinds are registered when the code of their event is loaded.
  [Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE, undefined],
  [Kind.REWARD_TYPE_FORTUNATE_CAT, undefined],
  [Kind.REWARD_TYPE_ZODIAC, undefined],
]);

const undeliverableKinds = new Set<Kind>();

/**
 * Sets the handler for a kind of reward. Add the kind to `handlers`, too. This tells `canBeGranted` that the reward
 * can't be granted before the event's code is loaded.
 */
export function registerRewardHandler(kind: Kind, handler: RewardHandler): void {
  handlers.set(kind, handler);
}

export const rewardHandlerOf = (kind: Kind): RewardHandler | undefined => handlers.get(kind);

export const canBeGranted = (reward: RewardItem): boolean =>
  !handlers.has(reward.type) || rewardHandlerOf(reward.type)?.canGrant(reward) === true;

/** Remembers which kinds of paid rewards can't be granted yet. */
export function recordUndeliverable(rewards: readonly RewardItem[]): void {
  undeliverableKinds.clear();
  for (const reward of rewards) if (!canBeGranted(reward)) undeliverableKinds.add(reward.type);
}

/**
 * True if the player has paid for a reward of this kind that can't be granted yet. Use it for `until` in an event's
 * "feature.ts", so that the event's code is loaded.
 */
export const hasPaidButUndelivered = (kind: Kind): boolean => undeliverableKinds.has(kind);

export const hasUndeliverable = (): boolean => undeliverableKinds.size > 0;
