import { Entry } from '#framework/Entry';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';

/** Puts a kind of reward into a record of its own, which it may not have at all times. */
interface Taker {
  canTake(reward: RewardItem): boolean;
}

/** Rewards that need the code of a feature, and often a run of its event. Paid ones wait for it. */
const takers: Readonly<Record<number, (() => Taker | undefined) | undefined>> = {
  [Kind.REWARD_TYPE_NATIONAL_PASS]: () => Entry.getController('PassCardController'),
  [Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE]: () => Entry.getController('JigsawController'),
  [Kind.REWARD_TYPE_FORTUNATE_CAT]: () => Entry.getController('FortunateCatController'),
  [Kind.REWARD_TYPE_ZODIAC]: () => Entry.getController('YearsEveController'),
};

const awaited = new Set<Kind>();

export function canBeTaken(reward: RewardItem): boolean {
  const taker = takers[reward.type];
  return !taker || taker()?.canTake(reward) === true;
}

/** Notes which goods of the paid orders find nobody to take them. */
export function noteAwaited(rewards: readonly RewardItem[]): void {
  awaited.clear();
  for (const reward of rewards) if (!canBeTaken(reward)) awaited.add(reward.type);
}

/** For the `until` of a live event's "feature.ts": something was paid that only this event can take. */
export const isPaidFor = (kind: Kind): boolean => awaited.has(kind);

export const isAnythingAwaited = (): boolean => awaited.size > 0;
