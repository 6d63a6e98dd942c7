import type { NsStoreCardData } from '#schema/pb';

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    StoreHotSaleController: {
      /** Takes over what the server says of the player's cards. */
      updateStoreCardDatas(cards: NsStoreCardData): void;
    };
  }
}
