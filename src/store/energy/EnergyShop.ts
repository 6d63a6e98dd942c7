import { RedDotManager } from '#common/redDots/RedDotManager';
import type { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { PackModel, ShopModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { SDKManager } from '#platform/SDKManager';
import type { EnergyView } from './EnergyView';

export interface PlusPowerOptions {
  readonly closeCallback?: ((gotPower: boolean) => void) | undefined;
  readonly hasBuyPowerCall?: ((isBuyPower: boolean) => void) | undefined;
}

/** Table ids and settings for one kind of energy. */
export interface EnergyGoods {
  readonly type: ResourceType;
  /** Id in the table "shops" for a purchase with diamonds. */
  readonly diamondGoodsId: string;
  readonly videoGoodsId: string;
  /** Ids in the table "packs" with the prices of the first, second and later purchases of a day. */
  readonly prices: readonly string[];
  readonly redDot: RedDotType;
  readonly spot: RewardAdSpot;
}

/** Number of videos per day if the table has no limit. */
const DEFAULT_VIDEOS = 6;
/** Price in diamonds if the table has none. */
const DEFAULT_PRICE = 10;

/**
 * Sells one kind of energy for diamonds, and gives some for videos. The price depends on the number of purchases on
 * this day.
 */
export abstract class EnergyShop<View extends EnergyView = EnergyView> extends BaseViewController<View> {
  abstract readonly goods: EnergyGoods;
  private offer: Promise<void> | undefined;

  /** Called when a producer was tapped without enough energy. */
  protected abstract offerEnergy(): Promise<void>;

  override onInit(): void {
    RedDotManager.setCondition(this.goods.redDot, () => this.isCanGetByVideo() && (this.hasVideo || this.hasTicket));
  }

  override showView(options: PlusPowerOptions = {}): void {
    super.showView(options);
  }

  get diamondShopModel(): ShopModel | undefined {
    return ShopModel.getModelById(this.goods.diamondGoodsId);
  }

  get videoShopModel(): ShopModel | undefined {
    return ShopModel.getModelById(this.goods.videoGoodsId);
  }

  get diamondGetModels(): readonly PackModel[] {
    return this.goods.prices.flatMap((id) => PackModel.getModelById(id) ?? []);
  }

  /** Amount of energy in one purchase. */
  get amount(): number {
    return Number.parseInt(this.diamondShopModel?.itemsnum ?? '', 10) || 0;
  }

  /** True if the next purchase is free. */
  get isFirstFree(): boolean {
    return false;
  }

  /** True if the player has never bought energy for diamonds, and the server allows a free first purchase. */
  protected get isFirstFreeOffered(): boolean {
    return (PlayerManager.instance?.userResData.diamondBuyPoweCount ?? 0) < 1 && SDKManager.Pay.hasFirstFree;
  }

  get price(): number {
    if (this.isFirstFree) return 0;
    const price = this.getBuyPackModelPrice();
    return price < 0 ? DEFAULT_PRICE : price;
  }

  /** Price in diamonds. -1 if the table has none. */
  getBuyPackModelPrice(): number {
    const bought = PlayerManager.instance?.userData.shopData.getGoodsBuyNumberById(this.goods.diamondGoodsId, 0) ?? 0;
    const rows = this.diamondGetModels;
    return (rows[bought] ?? rows.at(-1))?.unlockprice ?? -1;
  }

  /** Counts a purchase, which can raise the next price. */
  addDiamondGetPowerCount(): void {
    const save = PlayerManager.instance?.userData;
    if (!save) return;
    const { diamondGoodsId } = this.goods;
    if (!this.isFirstFreeOffered) save.shopData.addGoodsBuyNumberById(diamondGoodsId, 0);
    save.resData.addDiamondBuyPoweCount();
    save.shopData.setRefreshTimeById(diamondGoodsId, TickManager.timestamp);
  }

  /** Amount of energy for one video. */
  get videoAmount(): number {
    return Number.parseInt(this.videoShopModel?.itemsnum ?? '', 10) || 0;
  }

  /** True if videos are available, or the player owns a card that replaces them. */
  get hasVideo(): boolean {
    return getVideoManager()?.getHasVideoAd() ?? false;
  }

  /** True if the player has a video ticket and no card that replaces videos. A ticket replaces one video. */
  get hasTicket(): boolean {
    const tickets = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Video) ?? 0;
    return tickets > 0 && !Entry.getController('StoreHotSaleController')?.canSkipAd();
  }

  /** Number of videos that are left today. */
  getVideoGetNumber(): number {
    return (
      PlayerManager.instance?.userData.shopData.getGoodsBuyNumberById(this.goods.videoGoodsId, this.videoLimit) ?? 0
    );
  }

  minusVideoNumber(): void {
    const shop = PlayerManager.instance?.userData.shopData;
    if (!shop) return;
    const now = TickManager.timestamp;
    const { videoGoodsId } = this.goods;
    shop.minusGoodsBuyNumberById(videoGoodsId, this.videoLimit);
    shop.setRefreshTimeById(videoGoodsId, now);
    if ((this.videoShopModel?.CDTime ?? 0) > 0) shop.setCdTimeById(videoGoodsId, now);
  }

  /** Seconds until energy can be claimed for the next video. */
  get videoWaitSeconds(): number {
    const row = this.videoShopModel;
    return row ? Math.max(0, Entry.getController('StoreViewController')?.videoCdCount(row) ?? 0) : 0;
  }

  isCanGetByVideo(): boolean {
    return this.getVideoGetNumber() > 0 && this.videoWaitSeconds <= 0;
  }

  /** Grants the energy for a video or a video ticket. Returns false if no energy for videos can be claimed now. */
  grantForVideo(from: Point | undefined): boolean {
    this.checkReset();
    const resources = PlayerManager.instance?.userResData;
    if (!resources || !this.isCanGetByVideo()) return false;
    this.minusVideoNumber();
    resources.addResource(this.goods.type, this.videoAmount, {
      getType: GetType.Video,
      price: -1,
      ...(from && { startWorldPoint: from }),
    });
    PlayerManager.sync();
    refreshRedDots(this.goods.redDot);
    return true;
  }

  /** Resets the prices and the number of videos if that is due. */
  checkReset(): void {
    Entry.getController('StoreViewController')?.getShowModelByType(ShopType.Power);
  }

  /** Buys energy for diamonds. Returns false if the player has too few diamonds. */
  buy(from: Point | undefined): boolean {
    this.checkReset();
    const resources = PlayerManager.instance?.userResData;
    const { price } = this;
    // `minusResource` reports the diamonds as spent even if it fails, so the amount is checked first.
    if (!resources || resources.getResourceByType(ResourceType.Diamond) < price) return false;
    resources.minusResource(ResourceType.Diamond, price, UseType.BuyPower);
    this.addDiamondGetPowerCount();
    resources.addResource(this.goods.type, this.amount, {
      getType: GetType.DiamondBuy,
      price,
      ...(from && { startWorldPoint: from }),
    });
    PlayerManager.sync();
    return true;
  }

  /**
   * Offers help after a producer was tapped without enough energy. If an offer is already running, returns its promise
   * instead of starting another one.
   */
  tryTriggerPowerGift(): Promise<void> {
    this.offer ??= this.offerEnergy().finally(() => {
      this.offer = undefined;
    });
    Logger.info('try trigger [POWER_VIEW] flow');
    return this.offer;
  }

  /**
   * Opens the energy window. When it has closed, returns true if the player got energy there, as defined by
   * `isBuyPower`.
   */
  protected async offerPurchase(): Promise<boolean> {
    let isBought = false;
    const hasBuyPowerCall = (isBuyPower: boolean): void => {
      isBought = isBuyPower;
    };
    await showAndWait(this, { closeCallback: () => {}, hasBuyPowerCall } satisfies PlusPowerOptions);
    return isBought;
  }

  private get videoLimit(): number {
    return this.videoShopModel?.limitNum || DEFAULT_VIDEOS;
  }
}
