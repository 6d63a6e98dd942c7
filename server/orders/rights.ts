import { dayNumber } from '#framework/GameDate';
import { EnStoreCardType as Card, EnRewardType as Kind, type RewardItem } from '#schema/pb';
import type { Account, OrderState, StoreCard } from '../accounts/Account';
import { isPaid } from '../save/applyUpload';

const DAY = 86_400;

/** The cards of the store by their rows in "hotsells", and for how many days they hold. One of them never ends. */
const CARDS: ReadonlyMap<string, { readonly cardType: Card; readonly days: number }> = new Map([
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

/** A trial comes once in a life, and who need not watch videos need not buy that again. */
const ONCE: readonly Card[] = [Card.STORE_CARD_TRY, Card.STORE_CARD_AD];
const PAID: readonly OrderState[] = ['paid', 'finished'];
const FUNDS: readonly string[] = ['170012', '170016'];

/** Bought before, and nothing would come of a second one. */
export function isHadForGood({ storeCards, orders }: Account, id: string): boolean {
  const isBought = (pid: string) => orders.some((each) => each.pid === pid && PAID.includes(each.state));
  if (FUNDS.includes(id)) return isBought(id);
  const type = CARDS.get(id)?.cardType;
  return (
    type !== undefined && ONCE.includes(type) && (isBought(id) || storeCards.some((card) => card.cardType === type))
  );
}

/** What a row of "hotsells" gives a right to. All but cards, funds and the cat are tracks of passes. */
export function rightOf(id: string): Kind {
  if (CARDS.has(id)) return Kind.REWARD_TYPE_HOTSALE_CARD;
  return FUNDS_AND_CAT.get(id) ?? Kind.REWARD_TYPE_NATIONAL_PASS;
}

/** The player's cards with those of an order: a card that still holds is prolonged. */
export function withCards(
  held: readonly StoreCard[],
  rewards: readonly RewardItem[],
  now: number,
): readonly StoreCard[] {
  let cards = held;
  for (const { itemId } of rewards.filter(({ type }) => type === Kind.REWARD_TYPE_HOTSALE_CARD)) {
    const bought = CARDS.get(itemId);
    if (!bought) continue;
    const { cardType, days } = bought;
    const old = cards.find((card) => card.cardType === cardType);
    const runs = old !== undefined && old.endTime > now;
    const card: StoreCard = {
      cardType,
      startTime: runs ? old.startTime : now,
      endTime: (runs ? old.endTime : now) + days * DAY,
      claimDates: old?.claimDates ?? [],
    };
    cards = [...cards.filter((each) => each !== old), card];
  }
  return cards;
}

/** What a card paid for a day of the calendar, whatever its length. */
export const cardClaim = (claimDate: number): string => `card:${dayNumber(claimDate)}`;

/** The player's cards with the days that were really paid: a reward whose answer got lost can be claimed again. */
export const cardsOf = (account: Account): readonly StoreCard[] =>
  account.storeCards.map((card) => ({
    ...card,
    claimDates: card.claimDates.filter((date) => isPaid(account, cardClaim(date))),
  }));
