import { dayNumber } from '#framework/GameDate';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnStoreCardType as Card,
  type NcGetStoreCardReward,
  NcGetStoreCardRewardSchema,
  NsGetStoreCardRewardSchema,
} from '#schema/pb';
import type { StoreCard } from '../accounts/Account';
import { cardClaim, cardsOf } from '../orders/rights';
import { Refusal } from '../Refusal';
import { isPaid } from '../save/applyUpload';
import { pay } from '../save/grant';
import { type Answer, handle, type Request } from './Request';

export const cardRewards = [handle(NcGetStoreCardRewardSchema, claimCardReward)];

/** Its row names what a day brings, for VIP cards of all lengths. */
const MONTH_CARD = '170003';

/** Pays a day of a running VIP card, once. Missed days can be made up for. */
function claimCardReward({ account, body, tables, world }: Request<NcGetStoreCardReward>): Answer {
  const { cardType, claimDate } = body;
  const card = account.storeCards.find((each) => each.cardType === cardType);
  if (cardType !== Card.STORE_CARD_VIP || !card || !covers(card, claimDate, world.clock.now())) {
    throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `no card of type ${cardType} pays for the time ${claimDate}`);
  }
  const claim = cardClaim(claimDate);
  if (isPaid(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was paid`);
  const bundle = tables.row('hotsells', MONTH_CARD)?.dailyprops ?? '';
  const rewards = tables.bundle(bundle);
  if (!rewards?.length) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `the bundle "${bundle}" holds nothing`);

  const marked: StoreCard = { ...card, claimDates: [...daysOf(card, claim), claimDate] };
  const storeCards = account.storeCards.map((each) => (each === card ? marked : each));
  const { account: paid, change } = pay({ ...account, storeCards }, rewards, claim);
  const cardData = cardsOf(paid).find((each) => each.cardType === cardType);
  return { parts: [make(NsGetStoreCardRewardSchema, { change, cardData })], account: paid };
}

/** The day is one of the card's, it has begun, and the card still runs or ends today. */
function covers({ startTime, endTime }: StoreCard, claimDate: number, now: number): boolean {
  const day = dayNumber(claimDate);
  return day >= dayNumber(startTime) && day <= dayNumber(now) && dayNumber(endTime) >= dayNumber(now);
}

/** Marks of this card, without one of the same day whose reward was taken back. */
const daysOf = ({ startTime, claimDates }: StoreCard, claim: string): readonly number[] =>
  claimDates.filter((date) => dayNumber(date) >= dayNumber(startTime) && cardClaim(date) !== claim);
