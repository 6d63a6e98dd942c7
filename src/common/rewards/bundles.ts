import type { PropsModel, RandomitemModel } from '#config/generated/models';
import { PropType } from '#framework/constants/GameEnum';
import { randomElement } from '#framework/utils/lists';
import { make } from '#schema/codec';
import { EnRewardType as Kind, type RewardItem, RewardItemSchema } from '#schema/pb';
import { resTypeToRewardType } from './rewardKinds';

/* This file creates rewards from table data. The game server uses it, too. */

/** Reward type for a resource that cannot be a reward. Nothing is granted for it. */
const INVALID_KIND = -1 as Kind;
const SLOTS = [1, 2, 3, 4, 5] as const;

export const createReward = (type: Kind, itemId: string, amount: number): RewardItem =>
  make(RewardItemSchema, { type, itemId, amount });

/** Returns the rewards in a row of the bundle table, up to the first empty slot. */
export function rewardsOfBundle(row: Readonly<PropsModel>): RewardItem[] {
  const rewards: RewardItem[] = [];
  for (const slot of SLOTS) {
    const type = row[`itemtype${slot}`];
    const item = row[`item${slot}`];
    const amount = row[`itemnum${slot}`];
    if (!type || !item || !amount) break;
    if (type > 0) rewards.push(createRewardOfType(type, item, amount));
  }
  return rewards;
}

function createRewardOfType(type: PropType, item: string, amount: number): RewardItem {
  switch (type) {
    case PropType.RESOURCE:
      return createReward(resTypeToRewardType(Number(item)) ?? INVALID_KIND, '', amount);
    case PropType.ITEM:
      return createReward(Kind.REWARD_TYPE_MERGE_ITEM, item, amount);
    case PropType.AVATAR_FRAME:
      return createReward(Kind.REWARD_TYPE_AVATAR_BOX, item, amount);
    case PropType.CARD:
      return createReward(Kind.REWARD_TYPE_BUSINESS_CARD, item, amount);
    case PropType.HOT_SELL:
      return createReward(Kind.REWARD_TYPE_HOTSALE_CARD, item, amount);
    case PropType.RANDOM_PROP:
      return createReward(Kind.REWARD_TYPE_RANDOM_SOURCE, item, -1);
    case PropType.MAIN_CARD:
    case PropType.MATCH_CARD:
      return createReward(Kind.REWARD_TYPE_CARD, item, amount);
    case PropType.RANDOM_MATCH_CARD:
      return createReward(Kind.REWARD_TYPE_RANDOM_MATCH_CARD, item, amount);
    case PropType.FREE_ZODIAC:
      return createReward(Kind.REWARD_TYPE_ZODIAC_FREE_BOX, '', amount);
    case PropType.ZODIAC:
      return createReward(Kind.REWARD_TYPE_ZODIAC, item, amount);
    default:
      return createReward(Kind.REWARD_TYPE_COIN, '', 0);
  }
}

/**
 * Returns a random amount. Each entry of `randweight` is a range and its weight: "least_most_weight". `random` works
 * like `Math.random`.
 */
export function getRandomNumRewardNum(
  { randweight, randrange }: Readonly<RandomitemModel>,
  random = Math.random,
): number {
  const entries = randweight.map((text) => text.split('_').map(Number));
  const total = entries.reduce((sum, [, , weight = 0]) => sum + weight, 0);
  const randomWeight = Math.floor(random() * total);
  let sum = 0;
  for (const [least = 0, most = 0, weight = 0] of entries) {
    sum += weight;
    if (randomWeight < sum) return Math.floor(random() * (most - least + 1)) + least;
  }
  return randrange[0] ?? 0;
}

/** Replaces random rewards (`REWARD_TYPE_RANDOM_SOURCE`) by random amounts of their resources. */
export function drawRandomAmounts(
  rewards: readonly RewardItem[],
  rowOf: (id: string) => Readonly<RandomitemModel> | undefined,
  random = Math.random,
): RewardItem[] {
  return rewards.map((reward) => {
    const row = reward.type === Kind.REWARD_TYPE_RANDOM_SOURCE ? rowOf(reward.itemId) : undefined;
    if (!row) return reward;
    return createReward(resTypeToRewardType(Number(row.item)) ?? INVALID_KIND, '', getRandomNumRewardNum(row, random));
  });
}

/**
 * Replaces each free choice of a zodiac sign by the next sign from `picked`. If `picked` has no more signs, uses a
 * random one.
 */
export function withZodiacSigns(
  rewards: readonly RewardItem[],
  picked: readonly string[],
  signs: readonly { readonly id: string }[],
  random = Math.random,
): RewardItem[] {
  const pickedSigns = picked.filter((id) => signs.some((sign) => sign.id === id));
  return rewards.map((reward) => {
    if (reward.type !== Kind.REWARD_TYPE_ZODIAC_FREE_BOX) return reward;
    const id = pickedSigns.shift() ?? randomElement(signs, random)?.id;
    return createReward(Kind.REWARD_TYPE_ZODIAC, id ?? '', 1);
  });
}

/**
 * Returns the reward that `items` describes: a resource type, the id of a merge item, or "kind-id" for other rewards.
 */
export function rewardOfGoods(items: string, amount: number): RewardItem {
  const [kind, id] = items.split('-');
  if (id !== undefined) return createReward(Number(kind), id, amount);
  const resource = resTypeToRewardType(Number(items));
  return resource === undefined
    ? createReward(Kind.REWARD_TYPE_MERGE_ITEM, items, amount)
    : createReward(resource, '', amount);
}
