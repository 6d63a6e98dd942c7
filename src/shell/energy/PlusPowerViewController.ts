import { PackModel, ShopModel } from '#config/generated/models';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { ShopType } from '#data/ShopType';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { SDKManager } from '#platform/SDKManager';
import type { PlusPowerView } from './PlusPowerView';

export interface PlusPowerOptions {
  readonly closeCallback?: ((gotPower: boolean) => void) | undefined;
  readonly hasBuyPowerCall?: ((isBuyPower: boolean) => void) | undefined;
}

const DIAMOND_ROW = '1090113';
const FIRST_PRICE = 30005;
const PRICES = 6;
/** Without any price in the tables. */
const USUAL_PRICE = 10;

/** Sells energy for diamonds, dearer with every purchase of a day. */
@registerClass('PlusPowerViewController')
export class PlusPowerViewController extends BaseViewController<PlusPowerView> {
  private offer: Promise<void> | undefined;

  override showView(options: PlusPowerOptions = {}): void {
    super.showView(options);
  }

  get diamondShopModel(): ShopModel | undefined {
    return ShopModel.getModelById(DIAMOND_ROW);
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

  /** Prices begin anew with the day; the store does it for all its goods when there is one. */
  checkReset(): void {
    const store = Entry.getController('StoreViewController');
    if (store) {
      store.getShowModelByType(ShopType.Power);
      return;
    }
    const shop = PlayerManager.instance?.userData.shopData;
    const last = shop?.getRefreshTimeById(DIAMOND_ROW) ?? 0;
    if (shop && last > 0 && !TickManager.isTimeToday(last)) shop.setGoodsBuyNumberById(DIAMOND_ROW, 0);
  }

  /** False when the player is short of diamonds; nothing has happened then. */
  buy(from: Point | undefined): boolean {
    this.checkReset();
    const resources = PlayerManager.instance?.userResData;
    const { price } = this;
    if (!resources?.minusResource(ResourceType.Diamond, price, UseType.BuyPower)) return false;
    this.addDiamondGetPowerCount();
    resources.addResource(ResourceType.Power, this.amount, {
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

  private offerPurchase(): Promise<boolean> {
    return new Promise((resolve) => {
      this.viewManager?.showView(this, { hasBuyPowerCall: resolve, closeCallback: () => {} }, (_shown, error) => {
        if (error) resolve(false);
      });
    });
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PlusPowerViewController: PlusPowerViewController;
  }
}
