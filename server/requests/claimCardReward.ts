import { dayNumber } from '#framework/time/GameDate';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnStoreCardType as Card,
  type NcGetStoreCardReward,
  NcGetStoreCardRewardSchema,
  NsGetStoreCardRewardSchema,
} from '#schema/pb';
import type { StoreCard } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { cardClaim } from '../orders/rights';
import { Refusal } from '../Refusal';
import { grantRewards } from '../save/grant';
import { type HandlerResult, handle, type Request } from './Request';

export const cardRewards = [handle(NcGetStoreCardRewardSchema, claimCardReward)];

/** Row of "hotsells" with the daily reward of all VIP cards. */
const MONTH_CARD_ROW = '170003';

/** Grants the reward of one day of a VIP card. Missed days can be claimed until the card ends. */
function claimCardReward({ account, body, tables, world }: Request<NcGetStoreCardReward>): HandlerResult {
  const { cardType, claimDate } = body;
  const card = account.storeCards.find((each) => each.cardType === cardType);
  if (cardType !== Card.STORE_CARD_VIP || !card || !isClaimable(card, claimDate, world.clock.now())) {
    throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `no valid card of type ${cardType} for the time ${claimDate}`);
  }
  const claim = cardClaim(claimDate);
  if (isGranted(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was claimed before`);
  const bundle = tables.row('hotsells', MONTH_CARD_ROW)?.dailyprops ?? '';
  const rewards = tables.bundle(bundle);
  if (!rewards?.length)
    throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `the bundle "${bundle}" is unknown or empty`);

  const marked: StoreCard = { ...card, claimDates: [...otherClaimDates(card, claim), claimDate] };
  const storeCards = account.storeCards.map((each) => (each === card ? marked : each));
  const { account: granted, change } = grantRewards({ ...account, storeCards }, rewards, claim);
  return { parts: [make(NsGetStoreCardRewardSchema, { change, cardData: marked })], account: granted };
}

/**
 * True if the card has not ended before today, and `claimDate` is between the card's first day and today, both
 * included.
 */
function isClaimable({ startTime, endTime }: StoreCard, claimDate: number, now: number): boolean {
  const day = dayNumber(claimDate);
  return day >= dayNumber(startTime) && day <= dayNumber(now) && dayNumber(endTime) >= dayNumber(now);
}

/** Days that were claimed with this card, without the day of this claim. */
const otherClaimDates = ({ startTime, claimDates }: StoreCard, claim: string): readonly number[] =>
  claimDates.filter((date) => dayNumber(date) >= dayNumber(startTime) && cardClaim(date) !== claim);
