import type { HotsellModel } from '#config/generated/models';
import { CardPage } from './CardPage';

const CARDS = 'remote/-views/store/cards/';

/** A card that can be bought only once. */
abstract class OnceCardView extends CardPage<`${typeof CARDS}store_buy_all_view` | `${typeof CARDS}store_buy_ad_view`> {
  protected abstract readonly row: HotsellModel | undefined;
  protected abstract readonly isOwned: boolean;
  protected abstract buy(): Promise<unknown>;

  hotsellId(): string {
    return this.row?.id ?? '';
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('buy_btn', () => void this.sell(() => this.buy()));
  }

  override onViewOpen(): void {
    super.onViewOpen();
    this.setNodeActive('shop_shadow', true);
  }

  protected refresh(): void {
    const { price = 0, originalprice = 0 } = this.row ?? {};
    this.setText('price', `￥${price}`);
    this.setText('org_price', `￥${originalprice}`);
    this.setNodeActive('org', originalprice > 0 && !this.isOwned);
    this.setNodeActive('buy_btn', !this.isOwned);
    this.setNodeActive('wait_btn', this.isOwned);
  }
}

/** The trial card. It gives advantages of other cards for a short time, and can be bought only once. */
export class StoreHotSaleTryView extends OnceCardView {
  protected get row() {
    return this.cards.tryCardHotsellModel;
  }

  protected get isOwned() {
    return this.cards.isTryCardBuied();
  }

  protected buy() {
    return this.cards.buyTryCard();
  }
}

/** The ad-free card. It gives the rewards of videos without watching them, and never expires. */
export class StoreHotSaleAdView extends OnceCardView {
  protected get row() {
    return this.cards.skipCardHotsellModel;
  }

  protected get isOwned() {
    return this.cards.isSkipAdCardValid();
  }

  protected buy() {
    return this.cards.buySkipCard();
  }
}
