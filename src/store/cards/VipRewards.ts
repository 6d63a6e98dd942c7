import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { claimFromServer, isInSave } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import { showRewards } from '#common/rewards/showRewards';
import { HotsellModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnStoreCardType as Card,
  NcGetStoreCardRewardSchema,
  NsGetStoreCardRewardSchema,
  type StoreCardData,
} from '#schema/pb';
import type { CardRecords } from './CardRecords';
import { PendingClaims } from './PendingClaims';
import { isClaimedOn } from './vipDays';

/** Id of the VIP card for a month in the table "hotsells". Its daily reward is used for VIP cards of all durations. */
const MONTH_CARD = '170003';

/** Claims the daily rewards of a VIP card. The server grants each of them once. */
export class VipRewards {
  readonly pending = new PendingClaims();
  private readonly running = new Map<number, Promise<boolean>>();

  constructor(
    private readonly cards: CardRecords,
    private readonly update: (card: StoreCardData) => void,
  ) {}

  isClaimedIn(time: number): boolean {
    return isClaimedOn(this.cards.get(Card.STORE_CARD_VIP), time);
  }

  /**
   * Claims the reward for a day. Returns true if the reward was claimed now or before.
   * A second call with the same `claimDate` during a claim returns the same promise.
   */
  request(cardType: Card, claimDate: number): Promise<boolean> {
    const known = this.running.get(claimDate);
    if (known) return known;
    const claim = this.claim(cardType, claimDate).finally(() => this.running.delete(claimDate));
    this.running.set(claimDate, claim);
    return claim;
  }

  /**
   * Claims the reward of a day and shows it. If the server had already granted it, shows it only if this device has an
   * earlier claim without a confirmation.
   */
  private async claim(cardType: Card, claimDate: number): Promise<boolean> {
    const wasUnanswered = this.pending.has(claimDate);
    this.pending.add(claimDate);
    const message = make(NcGetStoreCardRewardSchema, { cardType, claimDate });
    const claim = await claimFromServer(message, NsGetStoreCardRewardSchema, GetType.Vip);
    const isPaid = claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD;
    if (claim.outcome !== 'granted' && !isPaid && !isInSave(claim)) {
      showClaimFailure(claim);
      return this.isClaimedIn(claimDate);
    }
    this.pending.remove(claimDate);
    const card = claim.outcome === 'granted' ? claim.content.cardData : this.cardWithClaim(claimDate);
    if (card) this.update(card);
    if (!isPaid || wasUnanswered) {
      void showRewards(convertConfigPropsToPbDatas(HotsellModel.getModelById(MONTH_CARD)?.dailyprops ?? ''));
    }
    return this.isClaimedIn(claimDate);
  }

  private cardWithClaim(claimDate: number): StoreCardData | undefined {
    const card = this.cards.get(Card.STORE_CARD_VIP);
    if (!card || isClaimedOn(card, claimDate)) return card;
    return { ...card, claimDates: [...card.claimDates, claimDate] };
  }
}
