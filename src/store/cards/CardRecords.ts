import { TickManager } from '#framework/TickManager';
import type { StoreCardRecord } from '#net/SingleRoomState';
import { make } from '#schema/codec';
import { EnStoreCardType as Card, type StoreCardData, StoreCardDataSchema } from '#schema/pb';

const DAY = 86_400;

/** The player's cards as the server knows them, one record a kind, and the rights that follow. */
export class CardRecords {
  private readonly records = new Map<Card, StoreCardData>();

  take({ cardType, startTime, endTime, claimDates }: StoreCardRecord): void {
    const record = make(StoreCardDataSchema, { cardType, startTime, endTime, claimDates: [...claimDates] });
    this.records.set(cardType, record);
  }

  get(type: Card): StoreCardData | undefined {
    return this.records.get(type);
  }

  /** It has begun once; without a record it never has. */
  isBought(type: Card): boolean {
    return (this.get(type)?.startTime ?? 0) > 0;
  }

  /** Seconds; below 0 when it has run out. */
  leftOf(type: Card): number {
    return (this.get(type)?.endTime ?? 0) - TickManager.timestamp;
  }

  get canSkipAd(): boolean {
    return this.isBought(Card.STORE_CARD_AD) || this.leftOf(Card.STORE_CARD_TRY) > 0;
  }

  get isVipValid(): boolean {
    return this.leftOf(Card.STORE_CARD_VIP) > 0;
  }

  /** Begun days until a valid VIP card ends. */
  get daysToOverdue(): number {
    return this.isVipValid ? Math.ceil(this.leftOf(Card.STORE_CARD_VIP) / DAY) : 0;
  }
}
