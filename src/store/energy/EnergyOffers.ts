import { StoreCard } from '#common/pay/storeCards';
import { GiftModel, type HotsellModel } from '#config/generated/models';
import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { type Touch, TouchEvent } from '#engine/Touches';
import { Entry } from '#framework/Entry';
import type { ZNLoopList } from '#framework/widgets/ZNLoopList';
import { PlusPowerGiftItem } from './PlusPowerGiftItem';

const NEXT_OFFER_SECONDS = 6;

/**
 * Returns the offers below the energy window. Cards that the player owns are left out. The weekly pass can be renewed,
 * so it stays.
 */
export function energyOffers(withPass: boolean): readonly (GiftModel | HotsellModel)[] {
  const cards = Entry.getController('StoreHotSaleController');
  const rows = [
    withPass && cards?.weeklyPassHotsellModel,
    Entry.getController('PlusPowerViewController')?.getGiftBoxModel(),
    !cards?.isVipValid() && cards?.hotsellModelForStoreCard(StoreCard.Month),
    !cards?.isSkipAdCardValid() && cards?.skipCardHotsellModel,
  ];
  return rows.flatMap((row) => row || []);
}

/**
 * The row of offers below the energy window. It shows the next offer every few seconds, except while the player touches
 * it or pays.
 */
export class EnergyOffers {
  private offers: readonly (GiftModel | HotsellModel)[] = [];
  private readonly items: readonly PlusPowerGiftItem[];
  private untouchedSeconds = 0;
  private isTouched = false;

  /** `paid` is called after each purchase in this row. */
  constructor(
    private readonly list: ZNLoopList,
    template: Prefab,
    paid: () => void,
  ) {
    this.items = this.pages.map((page) => {
      const node = instantiate(template);
      page.addChild(node);
      const item = node.getComponent(PlusPowerGiftItem);
      if (!item)
        throw new Error(`The prefab of an energy offer needs a PlusPowerGiftItem, but "${node.path}" has none.`);
      item.payCallBack = (success) => success && paid();
      return item;
    });
    engine.touches.screen.on(TouchEvent.Start, this.onTouchStart, this);
    for (const end of [TouchEvent.End, TouchEvent.Cancel]) engine.touches.screen.on(end, this.onTouchEnd, this);
  }

  destroy(): void {
    engine.touches.screen.offAll(this);
  }

  open(offers: readonly (GiftModel | HotsellModel)[]): void {
    this.offers = offers;
    this.untouchedSeconds = 0;
    this.list.node.active = offers.length > 0;
    // Hides the other pages if there is only one offer, so that the player can't scroll.
    this.pages.forEach((page, index) => {
      page.active = index === 0 || offers.length > 1;
    });
    this.list.onInit(offers.length, 0, (page, index) => this.showOffer(page, index));
  }

  /** Updates the offers, and shows the next one when it is due. Called every second. */
  tick(): void {
    for (const item of this.items) item.refresh();
    const isHeld = this.isTouched || this.items.some(({ isPaying }) => isPaying);
    this.untouchedSeconds = isHeld ? 0 : this.untouchedSeconds + 1;
    if (this.untouchedSeconds < NEXT_OFFER_SECONDS || this.offers.length < 2) return;
    this.untouchedSeconds = 0;
    const { pageView } = this.list;
    void pageView.scrollToPage(pageView.currentPage + 1);
  }

  private get pages(): readonly Node[] {
    return this.list.pageView.content?.children ?? [];
  }

  private showOffer(page: Node, index: number): void {
    const row = this.offers[index];
    const item = page.getComponentInChildren(PlusPowerGiftItem);
    if (row instanceof GiftModel) item?.setGiftModel(row);
    else if (row) item?.setHotSellModel(row);
  }

  private onTouchStart({ location }: Touch): void {
    this.isTouched = this.list.node.activeInHierarchy && this.list.node.worldBounds.contains(location);
  }

  private onTouchEnd(): void {
    this.isTouched = false;
  }
}
