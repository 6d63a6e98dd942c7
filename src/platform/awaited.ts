import type { EnStoreCardType, NsStoreCardData, StoreCardData } from '#schema/pb';

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    StoreHotSaleController: {
      /** Takes over what the server says of the player's cards. */
      updateStoreCardDatas(cards: NsStoreCardData): void;
      isTryCardValid(): boolean;
      getTryCardEndTime(): number;
      isVipValid(): boolean;
      isSkipAdCardValid(): boolean;
      getCardDataByType(type: EnStoreCardType): StoreCardData | undefined;
    };
  }
}
