import { resourceOfReward } from '#common/rewards/rewardKinds';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';

/* Checks the rewards of a purchase. The game server uses the same check before it creates the order for a payment. */

export const OrderFault = {
  None: 1,
  NoReward: -2,
  NoAmount: -3,
  UnknownItem: -4,
  UnknownKind: -5,
  NoList: -999,
} as const;

/** Reward kinds whose amount is not checked. */
const KINDS_WITHOUT_AMOUNT: readonly Kind[] = [
  Kind.REWARD_TYPE_HOTSALE_CARD,
  Kind.REWARD_TYPE_NATIONAL_PASS,
  Kind.REWARD_TYPE_AVATAR_BOX,
  Kind.REWARD_TYPE_BUSINESS_CARD,
  Kind.REWARD_TYPE_LUXURY_BINGO,
  Kind.REWARD_TYPE_GROWTH_FUND,
  Kind.REWARD_TYPE_LIFELONG__FUND,
  Kind.REWARD_TYPE_CARD,
  Kind.REWARD_TYPE_LOVER_REWARD_TICKET,
];

/** Reward kinds that need an amount greater than 0, in addition to most kinds that are resources. */
const KINDS_WITH_AMOUNT: readonly Kind[] = [
  Kind.REWARD_TYPE_EGG_COIN,
  Kind.REWARD_TYPE_ORDER_TICKET,
  Kind.REWARD_TYPE_SCORE,
  Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE,
  Kind.REWARD_TYPE_RANDOM_SOURCE,
  Kind.REWARD_TYPE_SHORT_VIDEO,
  Kind.REWARD_TYPE_ZODIAC,
  Kind.REWARD_TYPE_FORTUNATE_CAT,
  Kind.REWARD_TYPE_ZODIAC_FREE_BOX,
];

const hasAmount = (type: Kind): boolean =>
  KINDS_WITH_AMOUNT.includes(type) || (resourceOfReward(type) !== undefined && type !== Kind.REWARD_TYPE_CUP_STAR);

function faultOf(reward: RewardItem | undefined, isItem: (id: string) => boolean): number {
  if (!reward) return OrderFault.NoReward;
  const { type, itemId, amount } = reward;
  if (type === Kind.REWARD_TYPE_MERGE_ITEM)
    return amount >= 1 && isItem(itemId) ? OrderFault.None : OrderFault.UnknownItem;
  if (hasAmount(type)) return amount > 0 ? OrderFault.None : OrderFault.NoAmount;
  return KINDS_WITHOUT_AMOUNT.includes(type) ? OrderFault.None : OrderFault.UnknownKind;
}

/** Returns the first problem in the rewards of a purchase, or `OrderFault.None`. */
export function orderFault(
  rewards: readonly (RewardItem | undefined)[] | undefined,
  isItem: (id: string) => boolean,
): number {
  if (!rewards) return OrderFault.NoList;
  return rewards.map((reward) => faultOf(reward, isItem)).find((fault) => fault !== OrderFault.None) ?? OrderFault.None;
}
