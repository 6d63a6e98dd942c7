import { videos } from '#board/info/videos';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { GiftModel, PackModel, ShopModel } from '#config/generated/models';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { ShopType } from '#data/ShopType';
import { weeklyPassValid } from '#data/saveMoments';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { SDKManager } from '#platform/SDKManager';
import type { PlusPowerView } from './PlusPowerView';

export interface PlusPowerOptions {
  readonly closeCallback?: ((gotPower: boolean) => void) | undefined;
  readonly hasBuyPowerCall?: ((isBuyPower: boolean) => void) | undefined;
}

const DIAMOND_ROW = '1090113';
const VIDEO_ROW = '1090114';
const GIFT_ROW = '180012';
/** Videos a day, when the tables say nothing. */
const USUAL_VIDEOS = 6;
/** What the weekly pass adds to a video. */
const PASS_BONUS = 5;
const FIRST_PRICE = 30005;
const PRICES = 6;
/** Without any price in the tables. */
const USUAL_PRICE = 10;

/** Sells energy for diamonds, dearer with every purchase of a day, and gives some for videos. */
@registerClass('PlusPowerViewController')
export class PlusPowerViewController extends BaseViewController<PlusPowerView> {
  private offer: Promise<void> | undefined;

  override onInit(): void {
    RedDotManager.when(RedDotType.FreePower, () => this.isCanGetByVideo() && (this.hasVideo || this.hasTicket));
  }

  override showView(options: PlusPowerOptions = {}): void {
    super.showView(options);
  }

  get diamondShopModel(): ShopModel | undefined {
    return ShopModel.getModelById(DIAMOND_ROW);
  }

  get videoShopModel(): ShopModel | undefined {
    return ShopModel.getModelById(VIDEO_ROW);
  }

  getGiftBoxModel(): GiftModel | undefined {
    return GiftModel.getModelById(GIFT_ROW);
  }

  get diamondGetModels(): readonly PackModel[] {
    const rows = Array.from({ length: PRICES }, (_, index) => PackModel.getModelById(String(FIRST_PRICE + index)));
    return rows.filter((row) => row !== undefined);
  }

  /** What one purchase brings. */
  get amount(): number {
    return Number.parseInt(this.diamondShopModel?.itemsnum ?? '', 10) || 0;
  }

  /** The server gives the very first one away. */
  get isFirstFree(): boolean {
    return (PlayerManager.instance?.userResData.diamondBuyPoweCount ?? 0) < 1 && SDKManager.Pay.hasFirstFree;
  }

  get price(): number {
    if (this.isFirstFree) return 0;
    const price = this.getBuyPackModelPrice();
    return price < 0 ? USUAL_PRICE : price;
  }

  /** -1 when the tables name no price. */
  getBuyPackModelPrice(): number {
    const bought = PlayerManager.instance?.userData.shopData.getGoodsBuyNumberById(DIAMOND_ROW, 0) ?? 0;
    const rows = this.diamondGetModels;
    return (rows[bought] ?? rows.at(-1))?.unlockprice ?? -1;
  }

  /** The first one makes the next one no dearer when it was free. */
  addDiamondGetPowerCount(): void {
    const save = PlayerManager.instance?.userData;
    if (!save) return;
    if (!this.isFirstFree) save.shopData.addGoodsBuyNumberById(DIAMOND_ROW, 0);
    save.resData.addDiamondBuyPoweCount();
    save.shopData.setRefreshTimeById(DIAMOND_ROW, TickManager.timestamp);
  }

  /** What one video brings. */
  get videoAmount(): number {
    const bonus = weeklyPassValid.ask() ? PASS_BONUS : 0;
    return (Number.parseInt(this.videoShopModel?.itemsnum ?? '', 10) || 0) + bonus;
  }

  /** Somebody shows videos here, or the player need not watch them. */
  get hasVideo(): boolean {
    return videos()?.getHasVideoAd() ?? false;
  }

  /** The player holds something that takes the place of a video, and needs it. */
  get hasTicket(): boolean {
    const tickets = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Video) ?? 0;
    return tickets > 0 && !Entry.getController('StoreHotSaleController')?.canSkipAd();
  }

  /** How many videos are left today. */
  getVideoGetNumber(): number {
    return PlayerManager.instance?.userData.shopData.getGoodsBuyNumberById(VIDEO_ROW, this.videoLimit) ?? 0;
  }

  minusVideoNumber(): void {
    const shop = PlayerManager.instance?.userData.shopData;
    if (!shop) return;
    const now = TickManager.timestamp;
    shop.minusGoodsBuyNumberById(VIDEO_ROW, this.videoLimit);
    shop.setRefreshTimeById(VIDEO_ROW, now);
    if ((this.videoShopModel?.CDTime ?? 0) > 0) shop.setCdTimeById(VIDEO_ROW, now);
  }

  /** Seconds until the next video counts. */
  get videoWait(): number {
    const row = this.videoShopModel;
    return row ? Math.max(0, Entry.getController('StoreViewController')?.videoCdCount(row) ?? 0) : 0;
  }

  isCanGetByVideo(): boolean {
    return this.getVideoGetNumber() > 0 && this.videoWait <= 0;
  }

  /** A video was watched, or a ticket spent. False when none is due now; nothing has happened then. */
  takeForVideo(from: Point | undefined): boolean {
    this.checkReset();
    const resources = PlayerManager.instance?.userResData;
    if (!resources || !this.isCanGetByVideo()) return false;
    this.minusVideoNumber();
    resources.addResource(ResourceType.Power, this.videoAmount, {
      getType: GetType.Video,
      price: -1,
      ...(from && { startWorldPoint: from }),
    });
    PlayerManager.sync();
    refreshRedDots(RedDotType.FreePower);
    return true;
  }

  /** Prices and videos begin anew with the day. */
  checkReset(): void {
    Entry.getController('StoreViewController')?.getShowModelByType(ShopType.Power);
  }

  /** False when the player is short of diamonds; nothing has happened then. */
  buy(from: Point | undefined): boolean {
    this.checkReset();
    const resources = PlayerManager.instance?.userResData;
    const { price } = this;
    // Asked for in vain, they would be reported as spent.
    if (!resources || resources.getResourceByType(ResourceType.Diamond) < price) return false;
    resources.minusResource(ResourceType.Diamond, price, UseType.BuyPower);
    this.addDiamondGetPowerCount();
    resources.addResource(ResourceType.Power, this.amount, {
      getType: GetType.DiamondBuy,
      price,
      ...(from && { startWorldPoint: from }),
    });
    PlayerManager.sync();
    return true;
  }

  private get videoLimit(): number {
    return this.videoShopModel?.limitNum || USUAL_VIDEOS;
  }

  /** A producer has run dry. However often it is tapped meanwhile, there is one offer at a time. */
  tryTriggerPowerGift(): Promise<void> {
    this.offer ??= this.offerEnergy().finally(() => {
      this.offer = undefined;
    });
    return this.offer;
  }

  /** A pack, else the popup, then whatever else may help. */
  private async offerEnergy(): Promise<void> {
    if (!(await this.offerPack()) && !(await this.offerPurchase())) {
      await Entry.getController('ReturningViewController')?.tryShowViewOnGame();
    }
    Entry.getController('AdGiftBoxViewController')?.tryShowView();
    Logger.info('try trigger [POWER_VIEW] flow');
  }

  /** To run dry often enough brings a pack on offer. True when it was bought. */
  private async offerPack(): Promise<boolean> {
    const packs = Entry.getController('GiftPackController');
    const page = Entry.getController('GiftPackViewController');
    if (!packs || !page) return false;
    for (const type of packs.allPowerGiftType) packs.triggerGiftBox(type);
    const pack = packs.offeredFor(...packs.allPowerGiftType);
    if (!pack) return false;
    const bought = await new Promise<boolean>((resolve) => page.showGiftPack(pack.id, resolve));
    return bought || page.isViewVisible;
  }

  private async offerPurchase(): Promise<boolean> {
    let isBought = false;
    const hasBuyPowerCall = (isBuyPower: boolean): void => {
      isBought = isBuyPower;
    };
    await showAndWait(this, { closeCallback: () => {}, hasBuyPowerCall } satisfies PlusPowerOptions);
    return isBought;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PlusPowerViewController: PlusPowerViewController;
  }
}
