import { PropsModel, type RandomitemModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { PropType } from '#framework/GameEnum';
import { make } from '#schema/codec';
import { EnRewardType as Kind, type RewardItem, RewardItemSchema } from '#schema/pb';
import { resTypeToRewardType } from './rewardKinds';

/** Of a resource that is no reward: nobody takes it. */
const NO_KIND = -1 as Kind;
const SLOTS = [1, 2, 3, 4, 5] as const;

const record = (type: Kind, itemId: string, amount: number): RewardItem =>
  make(RewardItemSchema, { type, itemId, amount });

/** As the popup shows them: equal ones in one, without rights that have no picture, without what cancels out. */
export function getDisplayRewards(rewards: readonly RewardItem[] = []): RewardItem[] {
  const shown = rewards.filter(({ type }) => type !== Kind.REWARD_TYPE_FORTUNATE_CAT);
  return mergeRewardItems(shown.map(({ type, itemId, amount }) => record(type, itemId, amount)));
}

/** Merges into the caller's own records. */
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

/** The goods of a bundle row; the first empty slot ends them. */
export function convertConfigPropsToPbDatas(propsId: string): RewardItem[] {
  const row = PropsModel.getModelById(propsId);
  if (!row) return [];
  const rewards: RewardItem[] = [];
  for (const slot of SLOTS) {
    const type = row[`itemtype${slot}`];
    const item = row[`item${slot}`];
    const amount = row[`itemnum${slot}`];
    if (!type || !item || !amount) break;
    if (type > 0) rewards.push(rewardOf(type, item, amount));
  }
  return rewards;
}

function rewardOf(type: PropType, item: string, amount: number): RewardItem {
  switch (type) {
    case PropType.RESOURCE:
      return record(resTypeToRewardType(Number(item)) ?? NO_KIND, '', amount);
    case PropType.ITEM:
      return record(Kind.REWARD_TYPE_MERGE_ITEM, item, amount);
    case PropType.AVATAR_FRAME:
      return record(Kind.REWARD_TYPE_AVATAR_BOX, item, amount);
    case PropType.CARD:
      return record(Kind.REWARD_TYPE_BUSINESS_CARD, item, amount);
    case PropType.HOT_SELL:
      return record(Kind.REWARD_TYPE_HOTSALE_CARD, item, amount);
    case PropType.RANDOM_PROP:
      return record(Kind.REWARD_TYPE_RANDOM_SOURCE, item, -1);
    case PropType.MAIN_CARD:
    case PropType.MATCH_CARD:
      return record(Kind.REWARD_TYPE_CARD, item, amount);
    case PropType.RANDOM_MATCH_CARD:
      return record(Kind.REWARD_TYPE_RANDOM_MATCH_CARD, item, amount);
    case PropType.FREE_ZODIAC:
      return record(Kind.REWARD_TYPE_ZODIAC_FREE_BOX, '', amount);
    case PropType.ZODIAC:
      return record(Kind.REWARD_TYPE_ZODIAC, item, amount);
    default:
      return record(Kind.REWARD_TYPE_COIN, '', 0);
  }
}

/** `random` gives numbers from 0 up to, but not, 1. */
export function getRandomNumRewardNum({ randweight, randrange }: RandomitemModel, random = Math.random): number {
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

/** A card "of three stars" becomes real cards of the season; without a season there are none. */
export function parseRandomMatchCardRewardToStaticCardRewards(reward: RewardItem): RewardItem[] {
  if (reward?.type !== Kind.REWARD_TYPE_RANDOM_MATCH_CARD) return [reward];
  const cards = Entry.getController('CardController');
  const ids = Array.from(
    { length: reward.amount },
    () => cards?.randomMatchCard(Number.parseInt(reward.itemId, 10)) ?? '',
  );
  return ids.filter(Boolean).map((id) => record(Kind.REWARD_TYPE_CARD, id, 1));
}
