/*
 * Builds the store window from three pages and slides between them. PAGES links each page to its
 * node and its tab button, and clickPageBtn() changes the page both for taps and for onOpen().
 * While the window is active, a repeated call of upTime() refreshes the goods and the countdowns.
 * New tables are ignored while it is hidden, and onOpen() then brings the pages up to date.
 */
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import type { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseView } from '#framework/views/BaseView';
import { GuidePrefKey } from '#guide/GuidePrefKey';
import { SDKManager } from '#platform/SDKManager';
import { StoreHotSaleView } from '../cards/StoreHotSaleView';
import { playOpeningAnimation } from './openingAnimation';
import { StoreGiftBoxView } from './StoreGiftBoxView';
import { StoreGoodsView } from './StoreGoodsView';
import { StoreKind } from './StoreKind';

/**
 * onInit() takes the page nodes by position, so the order here must stay goods, cards, packs.
 */
const PAGES = [
  { kind: StoreKind.Store, page: 'store_box', button: 'shop_btn' },
  { kind: StoreKind.HotSale, page: 'hot_sale_box', button: 'hot_sale_btn' },
  { kind: StoreKind.GiftPack, page: 'gift_pack_box', button: 'gift_pack_btn' },
] as const;
const SLIDE_SECONDS = 0.2;

export interface StoreOpening {
  readonly type?: ShopType;
  readonly kind?: StoreKind;
}

/** The store window. Its three pages sell goods, special cards and gift packs. */
@registerClass('StoreView')
export class StoreView extends BaseView<'remote/-views/store/store_view'> {
  override readonly showsNewPrices = true;
  nowPage = StoreKind.Store;
  /**
   * False during a slide. The end of the old page's slide sets it back to true.
   */
  private isCanMovePage = true;
  private goods: StoreGoodsView | undefined;
  private cards: StoreHotSaleView | undefined;
  private packs: StoreGiftBoxView | undefined;

  override onInit(): void {
    const [goods, cards, packs] = PAGES.map(({ page }) => this.getNodeWithName(page));
    // If a node is missing, its page stays undefined and later calls to it do nothing.
    this.goods = goods && new StoreGoodsView(this, goods);
    this.cards = cards && new StoreHotSaleView(this, cards);
    this.packs = packs && new StoreGiftBoxView(this, packs);
    for (const { kind, button } of PAGES) this.addClickEventListenerByName(button, () => this.clickPageBtn(kind));
    this.addClickEventListenerByName('close', () => this.viewController?.hideView());
    this.addEventListener(EventName.UP_RES, () => this.showCoins());
    this.addEventListener(EventName.USER_DATA_UPDATE, () => this.showCoins());
    // Raises the status bar again, because some windows move it back to its usual layer when they close.
    this.addEventListener(FrameworkEvent.HideView, () => Entry.getController('StoreViewController')?.raiseCounters());
    this.loopCall(1, 1, () => this.isActive() && this.upTime());
    this.addEventListener(EventName.CONFIG_DATA_UPDATE, () => this.isActive() && this.showNewTables());
  }

  override onOpen({ type, kind }: StoreOpening = {}): void {
    // Not awaited, so the window opens without waiting for the check of the orders.
    void SDKManager.Pay.orders.check();
    const { hasPay } = SDKManager.Pay;
    this.setNodeActive('hot_sale_btn', hasPay);
    this.setNodeActive('gift_pack_btn', hasPay);
    this.showCoins();
    this.upTime();
    this.cards?.onOpen();
    PrefUtils.setBool(GuidePrefKey.StoreOpen, true);
    // Without payments the tabs of the other two pages are hidden, so the window must not open on
    // them, even if `kind` asks for it. Without a `kind`, a window that was closed on the gift
    // packs goes back to the goods.
    const page = hasPay ? (kind ?? StoreKind.Store) : StoreKind.Store;
    // clickPageBtn() does nothing for the current page, so the packs need their own update if the
    // window opens on them again.
    if (page !== this.nowPage) this.clickPageBtn(page);
    else if (page === StoreKind.GiftPack) this.showPacks();
    // Comes after upTime(), so that the goods are refreshed before the page scrolls to a shop.
    if (type !== undefined) this.goods?.scrollTo(type);
  }

  playShowAnimation(): void {
    playOpeningAnimation({
      wall: this.getNodeWithName('shop_bg01'),
      page: this.pageNode(this.nowPage),
      awning: this.getNodeWithName('shop_bg00'),
      counter: this.getNodeWithName('shop_bg04'),
      shade: this.getNodeWithName('shop_bg03'),
    });
  }

  clickPageBtn(kind: StoreKind): void {
    // A second slide during the first would move the same nodes with two tweens, so taps are
    // ignored until the first one ends.
    if (!this.isCanMovePage || kind === this.nowPage) return;
    const [from, to] = [this.pageNode(this.nowPage), this.pageNode(kind)];
    // Returns before any state changes, so `nowPage` keeps naming the visible page if a node is
    // missing.
    if (!from || !to) return;
    // From Store (1) to GiftPack (3) `side` is 1: the old page leaves to the left and the new one
    // comes from the right. On the way back it is -1, and both move to the right.
    const side = kind > this.nowPage ? 1 : -1;
    this.nowPage = kind;
    this.isCanMovePage = false;
    for (const each of PAGES) this.paintTab(each.button, each.kind === kind);
    tween(from)
      .to(SLIDE_SECONDS, { x: -side * from.width })
      .call(() => {
        // The old page is hidden only now, because both pages are visible during the slide.
        from.active = false;
        this.isCanMovePage = true;
      })
      .start();
    // An earlier slide may have left this page on the other side, so its start position is set
    // before it becomes visible.
    to.x = side * to.width;
    to.active = true;
    tween(to).to(SLIDE_SECONDS, { x: 0 }).start();
    if (kind === StoreKind.GiftPack) this.showPacks();
  }

  /** World position at the bottom of the window, to which bought items move. */
  getAddPropTragePoint(): Point {
    return this.boundNode.toWorld({ x: 0, y: -this.height / 2 });
  }

  get freeButton(): Point | undefined {
    return this.goods?.freeButton;
  }

  /**
   * Returns undefined for a kind without a page, such as `ScoreStore`. clickPageBtn() then changes
   * nothing.
   */
  private pageNode(kind: StoreKind) {
    const page = PAGES.find((each) => each.kind === kind)?.page;
    return page && this.getNodeWithName(page);
  }

  private paintTab(button: (typeof PAGES)[number]['button'], isChosen: boolean): void {
    const tab = this.getNodeWithName(button);
    for (const [name, active] of [
      ['select', isChosen],
      ['unselect', !isChosen],
    ] as const) {
      const face = tab?.child(name);
      if (face) face.active = active;
    }
  }

  private showPacks(): void {
    this.packs?.upItem();
    const packs = Entry.getController('GiftPackController');
    // Cleared before the red dots are refreshed, so that a dot that depends on this flag goes out
    // at once.
    if (packs) packs.showGiftBoxRedDot = false;
    refreshRedDots(RedDotType.GiftBoxs, RedDotType.StoreFree, RedDotType.storeEnergyReward, RedDotType.StoreBtn);
  }

  /** Shows the new prices at once, because a purchase already takes them. */
  private showNewTables(): void {
    this.upTime();
    if (this.nowPage === StoreKind.GiftPack) this.showPacks();
  }

  private upTime(): void {
    // The goods are refreshed before the times are written, so that the countdowns belong to the
    // goods now on the shelves.
    this.goods?.refresh();
    this.goods?.upTime();
    this.packs?.upTime();
  }

  private showCoins(): void {
    this.setText('coin_count', PlayerManager.instance?.userResData.getResourceByType(ResourceType.Coin) ?? 0);
  }
}
