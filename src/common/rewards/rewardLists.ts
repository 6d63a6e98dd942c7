import { PropsModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { createReward as record, rewardsOfBundle } from './bundles';

/**
 * Returns rewards as the reward window shows them: equal ones added up, without amounts of 0 and without some kinds,
 * such as passes.
 */
export function getDisplayRewards(rewards: readonly RewardItem[] = []): RewardItem[] {
  const shown = rewards.filter(({ type }) => type !== Kind.REWARD_TYPE_FORTUNATE_CAT);
  return mergeRewardItems(shown.map(({ type, itemId, amount }) => record(type, itemId, amount)));
}

/** Adds up equal rewards, and leaves out passes. This changes the amounts in the given records. */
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
 * Replaces a random card, such as "any card with three stars", by real cards of the current season. Without a season
 * there are none.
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
