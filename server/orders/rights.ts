import { dayNumber } from '#framework/time/GameDate';
import { EnStoreCardType as Card, EnRewardType as Kind, type RewardItem } from '#schema/pb';
import type { Account, OrderState, StoreCard } from '../accounts/Account';

const DAY = 86_400;

/**
 * Special cards by their row in "hotsells", with the number of days for which they are valid. 36,500 days mean forever.
 */
const STORE_CARDS: ReadonlyMap<string, { readonly cardType: Card; readonly days: number }> = new Map([
  ['170001', { cardType: Card.STORE_CARD_TRY, days: 1 }],
  ['170002', { cardType: Card.STORE_CARD_VIP, days: 7 }],
  ['170003', { cardType: Card.STORE_CARD_VIP, days: 30 }],
  ['170004', { cardType: Card.STORE_CARD_VIP, days: 365 }],
  ['170005', { cardType: Card.STORE_CARD_AD, days: 36_500 }],
  ['170020', { cardType: Card.STORE_CARD_WEEK, days: 7 }],
]);

const FUNDS_AND_CAT: ReadonlyMap<string, Kind> = new Map([
  ['170012', Kind.REWARD_TYPE_GROWTH_FUND],
  ['170016', Kind.REWARD_TYPE_LIFELONG__FUND],
  ['170049', Kind.REWARD_TYPE_FORTUNATE_CAT],
]);

/** Cards that can be bought only once: the trial card, and the card that removes video ads. */
const BOUGHT_ONCE: readonly Card[] = [Card.STORE_CARD_TRY, Card.STORE_CARD_AD];
const PAID_STATES: readonly OrderState[] = ['paid', 'finished'];
const FUND_ROWS: readonly string[] = ['170012', '170016'];

/** True if the player has bought these goods and they can be bought only once. */
export function isBoughtForGood({ storeCards, orders }: Account, id: string): boolean {
  const isBought = (pid: string) => orders.some((each) => each.pid === pid && PAID_STATES.includes(each.state));
  if (FUND_ROWS.includes(id)) return isBought(id);
  const type = STORE_CARDS.get(id)?.cardType;
  return (
    type !== undefined &&
    BOUGHT_ONCE.includes(type) &&
    (isBought(id) || storeCards.some((card) => card.cardType === type))
  );
}

/**
 * Type of the reward for a row of "hotsells": a special card, a fund, the fortune cat, or else paid tracks of a pass.
 */
export function rewardTypeOf(id: string): Kind {
  if (STORE_CARDS.has(id)) return Kind.REWARD_TYPE_HOTSALE_CARD;
  return FUNDS_AND_CAT.get(id) ?? Kind.REWARD_TYPE_NATIONAL_PASS;
}

/** Adds the special cards among the rewards. If the player has a valid card of the same type, it is extended. */
export function withCards(
  held: readonly StoreCard[],
  rewards: readonly RewardItem[],
  now: number,
): readonly StoreCard[] {
  let cards = held;
  for (const { itemId } of rewards.filter(({ type }) => type === Kind.REWARD_TYPE_HOTSALE_CARD)) {
    const bought = STORE_CARDS.get(itemId);
    if (!bought) continue;
    const { cardType, days } = bought;
    const old = cards.find((card) => card.cardType === cardType);
    const isValid = old !== undefined && old.endTime > now;
    const card: StoreCard = {
      cardType,
      startTime: isValid ? old.startTime : now,
      endTime: (isValid ? old.endTime : now) + days * DAY,
      claimDates: old?.claimDates ?? [],
    };
    cards = [...cards.filter((each) => each !== old), card];
  }
  return cards;
}

/**
 * Key under which the server stores that a card's reward for this day was granted. All cards share the key, so there is
 * one reward a day.
 */
export const cardClaim = (claimDate: number): string => `card:${dayNumber(claimDate)}`;
