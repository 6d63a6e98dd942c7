import { getVideoManager } from '#board/info/videos';
import { RedDotManager } from '#common/redDots/RedDotManager';
import type { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { PackModel, ShopModel } from '#config/generated/models';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { ShopType } from '#data/ShopType';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { SDKManager } from '#platform/SDKManager';
import type { EnergyView } from './EnergyView';

export interface PlusPowerOptions {
  readonly closeCallback?: ((gotPower: boolean) => void) | undefined;
  readonly hasBuyPowerCall?: ((isBuyPower: boolean) => void) | undefined;
}

/** One kind of energy, as the tables sell it. */
export interface SoldEnergy {
  readonly type: ResourceType;
  /** Rows of "shops": for diamonds, and for a video. */
  readonly forDiamonds: string;
  readonly forVideo: string;
  /** Rows of "packs" with the prices of a day. */
  readonly prices: readonly string[];
  readonly redDot: RedDotType;
  readonly spot: RewardAdSpot;
}

/** Videos a day, when the tables say nothing. */
const USUAL_VIDEOS = 6;
/** Without any price in the tables. */
const USUAL_PRICE = 10;

/** Sells one kind of energy for diamonds, dearer with every purchase of a day, and gives some for videos. */
export abstract class EnergyShop<View extends EnergyView = EnergyView> extends BaseViewController<View> {
  abstract readonly sold: SoldEnergy;
  private offer: Promise<void> | undefined;

  /** Somebody has run out of it. */
  protected abstract offerEnergy(): Promise<void>;

  override onInit(): void {
    RedDotManager.setCondition(this.sold.redDot, () => this.isCanGetByVideo() && (this.hasVideo || this.hasTicket));
  }

  override showView(options: PlusPowerOptions = {}): void {
    super.showView(options);
  }

  get diamondShopModel(): ShopModel | undefined {
    return ShopModel.getModelById(this.sold.forDiamonds);
  }

  get videoShopModel(): ShopModel | undefined {
    return ShopModel.getModelById(this.sold.forVideo);
  }

  get diamondGetModels(): readonly PackModel[] {
    return this.sold.prices.flatMap((id) => PackModel.getModelById(id) ?? []);
  }

  /** What one purchase brings. */
  get amount(): number {
    return Number.parseInt(this.diamondShopModel?.itemsnum ?? '', 10) || 0;
  }

  /** The next one costs nothing. */
  get isFirstFree(): boolean {
    return false;
  }

  /** The player has never bought any, and the server gives the very first away. */
  protected get isFirstOfAll(): boolean {
    return (PlayerManager.instance?.userResData.diamondBuyPoweCount ?? 0) < 1 && SDKManager.Pay.hasFirstFree;
  }

  get price(): number {
    if (this.isFirstFree) return 0;
    const price = this.getBuyPackModelPrice();
    return price < 0 ? USUAL_PRICE : price;
  }

  /** -1 when the tables name no price. */
  getBuyPackModelPrice(): number {
    const bought = PlayerManager.instance?.userData.shopData.getGoodsBuyNumberById(this.sold.forDiamonds, 0) ?? 0;
    const rows = this.diamondGetModels;
    return (rows[bought] ?? rows.at(-1))?.unlockprice ?? -1;
  }

  /** The first one of all makes the next one no dearer. */
  addDiamondGetPowerCount(): void {
    const save = PlayerManager.instance?.userData;
    if (!save) return;
    const { forDiamonds } = this.sold;
    if (!this.isFirstOfAll) save.shopData.addGoodsBuyNumberById(forDiamonds, 0);
    save.resData.addDiamondBuyPoweCount();
    save.shopData.setRefreshTimeById(forDiamonds, TickManager.timestamp);
  }

  /** What one video brings. */
  get videoAmount(): number {
    return Number.parseInt(this.videoShopModel?.itemsnum ?? '', 10) || 0;
  }

  /** Somebody shows videos here, or the player need not watch them. */
  get hasVideo(): boolean {
    return getVideoManager()?.getHasVideoAd() ?? false;
  }

  /** The player holds something that takes the place of a video, and needs it. */
  get hasTicket(): boolean {
    const tickets = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Video) ?? 0;
    return tickets > 0 && !Entry.getController('StoreHotSaleController')?.canSkipAd();
  }

  /** How many videos are left today. */
  getVideoGetNumber(): number {
    return PlayerManager.instance?.userData.shopData.getGoodsBuyNumberById(this.sold.forVideo, this.videoLimit) ?? 0;
  }

  minusVideoNumber(): void {
    const shop = PlayerManager.instance?.userData.shopData;
    if (!shop) return;
    const now = TickManager.timestamp;
    const { forVideo } = this.sold;
    shop.minusGoodsBuyNumberById(forVideo, this.videoLimit);
    shop.setRefreshTimeById(forVideo, now);
    if ((this.videoShopModel?.CDTime ?? 0) > 0) shop.setCdTimeById(forVideo, now);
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
    resources.addResource(this.sold.type, this.videoAmount, {
      getType: GetType.Video,
      price: -1,
      ...(from && { startWorldPoint: from }),
    });
    PlayerManager.sync();
    refreshRedDots(this.sold.redDot);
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
    resources.addResource(this.sold.type, this.amount, {
      getType: GetType.DiamondBuy,
      price,
      ...(from && { startWorldPoint: from }),
    });
    PlayerManager.sync();
    return true;
  }

  /** A producer has run dry. However often it is tapped meanwhile, there is one offer at a time. */
  tryTriggerPowerGift(): Promise<void> {
    this.offer ??= this.offerEnergy().finally(() => {
      this.offer = undefined;
    });
    Logger.info('try trigger [POWER_VIEW] flow');
    return this.offer;
  }

  /** True when something was bought. */
  protected async offerPurchase(): Promise<boolean> {
    let isBought = false;
    const hasBuyPowerCall = (isBuyPower: boolean): void => {
      isBought = isBuyPower;
    };
    await showAndWait(this, { closeCallback: () => {}, hasBuyPowerCall } satisfies PlusPowerOptions);
    return isBought;
  }

  private get videoLimit(): number {
    return this.videoShopModel?.limitNum || USUAL_VIDEOS;
  }
}
