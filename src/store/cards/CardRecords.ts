import { TickManager } from '#framework/time/TickManager';
import type { StoreCardRecord } from '#net/SingleRoomState';
import { make } from '#schema/codec';
import { EnStoreCardType as Card, type StoreCardData, StoreCardDataSchema } from '#schema/pb';

const DAY = 86_400;

/** The player's special cards and the advantages that they give. */
export class CardRecords {
  private readonly records = new Map<Card, StoreCardData>();

  store({ cardType, startTime, endTime, claimDates }: StoreCardRecord): void {
    const record = make(StoreCardDataSchema, { cardType, startTime, endTime, claimDates: [...claimDates] });
    this.records.set(cardType, record);
  }

  get(type: Card): StoreCardData | undefined {
    return this.records.get(type);
  }

  /** True if the player has ever had this card, even if it has expired. */
  isBought(type: Card): boolean {
    return (this.get(type)?.startTime ?? 0) > 0;
  }

  /** Seconds until the card expires. Negative if it has expired or the player never had it. */
  secondsLeftOf(type: Card): number {
    return (this.get(type)?.endTime ?? 0) - TickManager.timestamp;
  }

  get canSkipAd(): boolean {
    return this.isBought(Card.STORE_CARD_AD) || this.secondsLeftOf(Card.STORE_CARD_TRY) > 0;
  }

  get isVipValid(): boolean {
    return this.secondsLeftOf(Card.STORE_CARD_VIP) > 0;
  }

  /** Days until the VIP card expires, rounded up. 0 if the player has no valid VIP card. */
  get daysToOverdue(): number {
    return this.isVipValid ? Math.ceil(this.secondsLeftOf(Card.STORE_CARD_VIP) / DAY) : 0;
  }
}
