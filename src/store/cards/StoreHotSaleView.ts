/*
 * Puts the card pages into one PageView and orders them by the weights from the
 * StoreHotSaleController. `onInit` creates the pages, and each `onOpen` sorts them again, because
 * owning a card changes its weight. The weekly pass page joins only once `offersWeeklyPass` allows
 * it, which is asked again at each level-up.
 */
import { StoreCardView as Page, WEEKLY_PASS_TRIGGER_SCENE } from '#common/pay/storeCards';
import { PageView } from '#engine/components/PageView';
import type { Node } from '#engine/Node';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { type CardPage, cardPage } from './CardPage';
import { StoreHotSaleAdView, StoreHotSaleTryView } from './OnceCardView';
import { StoreHotSaleCardView } from './StoreHotSaleCardView';
import { offersWeeklyPass } from './sellWeeklyPass';
import { WeeklyPassView } from './WeeklyPassView';

/** Scale of the cards on the store page. They have full size in their own window. */
const CARD_SCALE = 0.7;

/** The store page with the special cards, sorted by weight. */
export class StoreHotSaleView extends ChildView {
  private readonly pages = new Map<Page, CardPage>();

  constructor(store: BaseView, node: Node) {
    super(store);
    this.bindNode(node);
  }

  override onInit(): void {
    const store = this.parentView;
    if (!store) return;
    this.pages.set(Page.Try, cardPage(store, 'store_buy_all_view', StoreHotSaleTryView, this.addToPage));
    this.pages.set(Page.Vip, cardPage(store, 'store_buy_card_view', StoreHotSaleCardView, this.addToPage));
    this.pages.set(Page.Ad, cardPage(store, 'store_buy_ad_view', StoreHotSaleAdView, this.addToPage));
    this.addWeeklyPass(store);
    this.sortPages();
    // A page added here is not sorted at once, but takes its place by weight at the next `onOpen`.
    this.addEventListener(EventName.UP_LEVEL, () => this.addWeeklyPass(store));
  }

  /** Sorts the cards again and updates them. Called each time the store opens. */
  override onOpen(): void {
    this.sortPages();
    for (const page of this.pages.values()) page.onViewOpen();
  }

  /**
   * An arrow function, because it is handed to `cardPage` as a bare callback and still needs
   * `this`.
   */
  private readonly addToPage = (node: Node): void => {
    node.scale = CARD_SCALE;
    this.pageView?.content?.addChild(node);
  };

  private get pageView(): PageView | undefined {
    return this.boundNode.getComponent(PageView);
  }

  private addWeeklyPass(store: BaseView): void {
    // The check of the map makes repeated calls harmless, as the page is added at most once.
    if (this.pages.has(Page.WeelyPass) || !offersWeeklyPass()) return;
    const page = cardPage(store, 'weekly_pass_view', WeeklyPassView, this.addToPage);
    page.setViewTriggerScene(WEEKLY_PASS_TRIGGER_SCENE.storeHotSale);
    this.pages.set(Page.WeelyPass, page);
  }

  private sortPages(): void {
    const weigh = (page: Page): number => Entry.getController('StoreHotSaleController')?.weightForView(page) ?? 0;
    // A card not owned with row weight 5 gets 5 + 100 = 105 and comes before a valid VIP card with
    // 20 + 10 = 30. Equal weights keep the order in which the pages were added, since the sort is
    // stable.
    const sorted = [...this.pages].sort(([a], [b]) => weigh(b) - weigh(a));
    // Moving each page to the end in sorted order leaves the pages in that same order.
    for (const [, page] of sorted) page.boundNode.moveToEnd();
    if (this.pageView) this.pageView.currentPage = 0;
  }
}
