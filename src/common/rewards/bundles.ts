import type { PropsModel, RandomitemModel } from '#config/generated/models';
import { PropType } from '#framework/GameEnum';
import { randomElement } from '#framework/lists';
import { make } from '#schema/codec';
import { EnRewardType as Kind, type RewardItem, RewardItemSchema } from '#schema/pb';
import { resTypeToRewardType } from './rewardKinds';

/* What the bundles of the tables hold. The game server reads them with the same code. */

/** Of a resource that is no reward: nobody takes it. */
const NO_KIND = -1 as Kind;
const SLOTS = [1, 2, 3, 4, 5] as const;

export const createReward = (type: Kind, itemId: string, amount: number): RewardItem =>
  make(RewardItemSchema, { type, itemId, amount });

/** The goods of a bundle row; the first empty slot ends them. */
export function rewardsOfBundle(row: Readonly<PropsModel>): RewardItem[] {
  const rewards: RewardItem[] = [];
  for (const slot of SLOTS) {
    const type = row[`itemtype${slot}`];
    const item = row[`item${slot}`];
    const amount = row[`itemnum${slot}`];
    if (!type || !item || !amount) break;
    if (type > 0) rewards.push(entryOf(type, item, amount));
  }
  return rewards;
}

function entryOf(type: PropType, item: string, amount: number): RewardItem {
  switch (type) {
    case PropType.RESOURCE:
      return createReward(resTypeToRewardType(Number(item)) ?? NO_KIND, '', amount);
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

/** `random` gives numbers from 0 up to, but not, 1. */
export function getRandomNumRewardNum(
  { randweight, randrange }: Readonly<RandomitemModel>,
  random = Math.random,
): number {
  const entries = randweight.map((text) => text.split('_').map(Number));
  const total = entries.reduce((sum, [, , weight = 0]) => sum + weight, 0);
  const drawn = Math.floor(random() * total);
  let sum = 0;
  for (const [least = 0, most = 0, weight = 0] of entries) {
    sum += weight;
    if (drawn < sum) return Math.floor(random() * (most - least + 1)) + least;
  }
  return randrange[0] ?? 0;
}

/** A bundle in which every surprise has become an amount of what it surprises with. */
export function drawSurprises(
  rewards: readonly RewardItem[],
  rowOf: (id: string) => Readonly<RandomitemModel> | undefined,
  random = Math.random,
): RewardItem[] {
  return rewards.map((reward) => {
    const row = reward.type === Kind.REWARD_TYPE_RANDOM_SOURCE ? rowOf(reward.itemId) : undefined;
    if (!row) return reward;
    return createReward(resTypeToRewardType(Number(row.item)) ?? NO_KIND, '', getRandomNumRewardNum(row, random));
  });
}

/** A bundle whose free choices are the picked signs of the zodiac; chance picks those that are left open. */
export function withSigns(
  rewards: readonly RewardItem[],
  picked: readonly string[],
  signs: readonly { readonly id: string }[],
  random = Math.random,
): RewardItem[] {
  const wanted = picked.filter((id) => signs.some((sign) => sign.id === id));
  return rewards.map((reward) => {
    if (reward.type !== Kind.REWARD_TYPE_ZODIAC_FREE_BOX) return reward;
    const id = wanted.shift() ?? randomElement(signs, random)?.id;
    return createReward(Kind.REWARD_TYPE_ZODIAC, id ?? '', 1);
  });
}

/** What a goods of the store gives: a resource, a thing for the board, or "kind-id" for everything else. */
export function rewardOfGoods(items: string, amount: number): RewardItem {
  const [kind, id] = items.split('-');
  if (id !== undefined) return createReward(Number(kind), id, amount);
  const resource = resTypeToRewardType(Number(items));
  return resource === undefined
    ? createReward(Kind.REWARD_TYPE_MERGE_ITEM, items, amount)
    : createReward(resource, '', amount);
}
