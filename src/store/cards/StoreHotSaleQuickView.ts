/*
 * Builds all four card pages once in `onInit` and shows one of them per opening. `onOpen`
 * activates the node of the requested page, opens that page, and then applies what is special to
 * the request. A renewal request has no page of its own, but uses the VIP page in another mode.
 * Closing the window is passed on only to the weekly pass page.
 */
import {
  StoreCardView as Page,
  WEEKLY_PASS_TRIGGER_SCENE as Scene,
  StoreCard,
  type StoreCardOpening,
  WEEKLY_PASS_ENTRENCE,
} from '#common/pay/storeCards';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { cardPage } from './CardPage';
import { StoreHotSaleAdView, StoreHotSaleTryView } from './OnceCardView';
import { StoreHotSaleCardView } from './StoreHotSaleCardView';
import { WeeklyPassView } from './WeeklyPassView';

/**
 * The position in this list is the page's number in StoreCardView. `makePages` and `onOpen` both
 * rely on it, so the order must not change on its own.
 */
const PAGE_NODES = ['content_0', 'content_1', 'content_2', 'content_3'] as const;

/** A window with one special card of the store. */
@registerClass('StoreHotSaleQuickView')
export class StoreHotSaleQuickView extends BaseView<'remote/-views/store/store_hot_sale_quick_view'> {
  override readonly showsNewPrices = true;
  private pages: ReturnType<StoreHotSaleQuickView['makePages']> | undefined;

  override onInit(): void {
    this.pages = this.makePages();
  }

  override onOpen({ StoreCardView: requestedPage, triggerScene, entrence }: StoreCardOpening): void {
    const { pages } = this;
    if (!pages) return;
    const shown = requestedPage === Page.Renewal ? Page.Vip : requestedPage;
    PAGE_NODES.forEach((place, page) => {
      this.setNodeActive(place, page === shown);
    });
    // Must come before the calls below, because the VIP page's `onViewOpen` switches its reminder
    // off again.
    pages[shown].onViewOpen();
    if (requestedPage === Page.Vip) pages[Page.Vip].skipTo(StoreCard.Month);
    if (requestedPage === Page.Renewal) {
      pages[Page.Vip].showRemindRenewal();
      // Reminders leave here, so they send no `GiftTrigger` event.
      return;
    }
    trackEvent('GiftTrigger', { gift_id: pages[shown].hotsellId() });
    if (requestedPage !== Page.WeelyPass) return;
    pages[Page.WeelyPass].setViewTriggerScene(triggerScene ?? defaultScene());
    trackEvent('weeklybonus_open', { open_type: entrence ?? WEEKLY_PASS_ENTRENCE.none });
  }

  override onClose(): void {
    this.pages?.[Page.WeelyPass].onViewDestroy();
  }

  private makePages() {
    const at = (page: number) => (node: Node) =>
      this.getNodeWithName(PAGE_NODES[page] ?? PAGE_NODES[0])?.addChild(node);
    return {
      [Page.Try]: cardPage(this, 'store_buy_all_view', StoreHotSaleTryView, at(Page.Try)),
      [Page.Vip]: cardPage(this, 'store_buy_card_view', StoreHotSaleCardView, at(Page.Vip)),
      [Page.Ad]: cardPage(this, 'store_buy_ad_view', StoreHotSaleAdView, at(Page.Ad)),
      [Page.WeelyPass]: cardPage(this, 'weekly_pass_view', WeeklyPassView, at(Page.WeelyPass)),
    } as const;
  }
}

/**
 * Asks whether a record of the pass exists, not whether the pass is still valid, so an expired
 * pass with a record also gives `hasBuy`.
 */
const defaultScene = (): Scene =>
  Entry.getController('StoreHotSaleController')?.getweeklyPassData() ? Scene.hasBuy : Scene.notBuy;
