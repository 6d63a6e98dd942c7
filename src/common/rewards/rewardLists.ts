import { PropsModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { createReward as record, rewardsOfBundle } from './bundles';

/** Returns the rewards to show in a window. Adds up equal rewards, and leaves out some kinds, such as passes. */
export function getDisplayRewards(rewards: readonly RewardItem[] = []): RewardItem[] {
  const shown = rewards.filter(({ type }) => type !== Kind.REWARD_TYPE_FORTUNATE_CAT);
  return mergeRewardItems(shown.map(({ type, itemId, amount }) => record(type, itemId, amount)));
}

/** Adds up equal rewards, and leaves out passes. Changes the amounts in `rewards`. */
export function mergeRewardItems(rewards: readonly RewardItem[] = []): RewardItem[] {
  const groups = new Map<string, RewardItem>();
  for (const reward of rewards) {
    if (reward.type === Kind.REWARD_TYPE_NATIONAL_PASS) continue;
    const key = `${reward.type}:${reward.itemId}`;
    const first = groups.get(key);
    if (first) first.amount += reward.amount;
    else groups.set(key, reward);
  }
  return [...groups.values()].filter(({ amount }) => amount > 0);
}

/** Returns the rewards of a bundle. Empty if the id is unknown. */
export function convertConfigPropsToPbDatas(propsId: string): RewardItem[] {
  const row = PropsModel.getModelById(propsId);
  return row ? rewardsOfBundle(row) : [];
}

/**
 * Replaces random cards, such as "two cards with three stars", by real cards of the current season. Returns an empty
 * array if there is no season.
 * Returns other rewards unchanged.
 */
export function parseRandomMatchCardRewardToStaticCardRewards(reward: RewardItem): RewardItem[] {
  if (reward?.type !== Kind.REWARD_TYPE_RANDOM_MATCH_CARD) return [reward];
  const cards = Entry.getController('CardController');
  const ids = Array.from(
    { length: reward.amount },
    () => cards?.randomMatchCard(Number.parseInt(reward.itemId, 10)) ?? '',
  );
  return ids.filter(Boolean).map((id) => record(Kind.REWARD_TYPE_CARD, id, 1));
}
