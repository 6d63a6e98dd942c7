/*
 * Carries out purchases in the store: it checks the stock and the balance, takes both, hands over
 * the goods and reports the sale. `buyGoodsById` runs all steps in order. The single steps are
 * public too, so another flow can reserve the stock first and return it if its payment fails.
 * Stock, cooldowns, refresh times and balances live in the loaded save, and a step that needs the
 * save throws if there is none.
 */
import { rewardOfGoods } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { ShopModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { TaskEvent } from '#tasks/TaskInterface';
import { givenResource, isForBoard, isFree } from './goods';

/** Where the player bought the goods. Used in reports. */
export enum BuyPoint {
  /**
   * The numbers are sent in reports as `buy_way`, so changing them would change the meaning of the
   * reported values.
   */
  None = 0,
  ShopButton = 1,
  MergeLines = 2,
}

/** Options for the animation of the goods that the player has bought. */
export interface GrantDisplay {
  readonly isShowAmination?: boolean;
  readonly startWorldPoint?: Point;
  /**
   * Used only for goods that go to the unclaimed items, and only together with `startWorldPoint`.
   */
  readonly targetWorldPoint?: Point;
  readonly time?: number;
}

/** Options for the animation in which the paid coins or diamonds move to `targetWorldPoint`. */
export interface SpendDisplay {
  readonly isShowAmination?: boolean;
  readonly targetWorldPoint?: Point;
  /**
   * Handed to the spending animation. If no animation is shown, it isn't called, so nothing
   * essential may depend on it.
   */
  readonly enCall?: () => void;
}

/**
 * The key is the resource that the player pays with. Resources without an entry are reported as
 * `GetType.None`.
 */
const GET_TYPES: Readonly<Partial<Record<ResourceType, GetType>>> = {
  [ResourceType.Diamond]: GetType.DiamondBuy,
  [ResourceType.Video]: GetType.Video,
  [ResourceType.Money]: GetType.MoneyBuy,
  [ResourceType.Coin]: GetType.CoinBuy,
};
/**
 * The key is the resource that the player receives, not the one they pay with.
 */
const USE_BY_RESOURCE: Readonly<Partial<Record<ResourceType, UseType>>> = {
  [ResourceType.Power]: UseType.BuyPower,
  [ResourceType.Coin]: UseType.BuyCoin,
  [ResourceType.Video]: UseType.BuyAd,
};
/**
 * Used for goods whose resource has no entry in `USE_BY_RESOURCE`.
 */
const USE_BY_SHOP: Readonly<Partial<Record<ShopType, UseType>>> = {
  [ShopType.Valuable]: UseType.BuyPower,
  [ShopType.Treasure]: UseType.BuyItem,
  [ShopType.TimeDis]: UseType.BuyItem,
};
const MISSING_RESOURCE_TEXTS: Readonly<Partial<Record<ResourceType, string>>> = {
  [ResourceType.Diamond]: 'tishi_nodiamond',
  [ResourceType.Power]: 'tishi_tilibuzhu',
};
const SOLD_OUT_TEXT = 'UI_gmcsbz';

const toast = (text: string) => TipsManager.instance?.show(text);
const store = () => Entry.getController('StoreViewController');

/**
 * Sells the goods of the table "shops". For goods that cost money, other classes handle the payment and the delivery.
 */
@registerClass('StoreBuyController')
export class StoreBuyController extends BaseController {
  /** Buys the goods. Returns false if they are sold out or the player can't pay. */
  buyGoodsById(
    id: string,
    buyPoint: BuyPoint,
    grantDisplay: GrantDisplay = {},
    spendDisplay: SpendDisplay = {},
  ): boolean {
    const row = ShopModel.getModelById(id);
    if (!row) {
      Logger.warn(`找不到商品 ${id}`);
      return false;
    }
    // A refresh that is due must happen first, or the check below would judge outdated stock.
    this.refreshShop(row);
    if (!this.isHasBuyNumber(row)) {
      toast(SOLD_OUT_TEXT);
      return false;
    }
    // The balance is checked here already, because the next step takes the stock before the price.
    if (this.save.resData.getResourceByType(row.moneyType) < row.price) {
      this.showMissingResource(row.moneyType);
      return false;
    }
    // The stock goes first, so goods that turn out to be sold out cost the player nothing.
    if (!this.minusBuyNumber(row) || !this.minusResource(row, spendDisplay)) return false;
    this.addProps(row, grantDisplay);
    Entry.getManager(EventManager)?.dispatchEvent(TaskEvent.UpdateTaskSaleTag);
    if (row.type === ShopType.EveryDay && row.moneyType === ResourceType.Coin)
      Entry.getController('SubscribeViewController')?.tryShowView(['giftRemind']);
    this.trackStoreBuy(row, buyPoint);
    return true;
  }

  /**
   * A limit of -1 means unlimited, and the stored number isn't read then.
   */
  isHasBuyNumber(row: ShopModel): boolean {
    return row.limitNum === -1 || this.getBuyNumber(row) > 0;
  }

  /** How often the player can still buy the goods. Only for goods with a purchase limit. */
  getBuyNumber({ id, limitNum }: ShopModel): number {
    return this.save.shopData.getGoodsBuyNumberById(id, limitNum);
  }

  minusBuyNumber(row: ShopModel): boolean {
    // Repeats the refresh and the stock check, so the method also holds when it is called without
    // `buyGoodsById`.
    this.refreshShop(row);
    if (row.limitNum === -1) return true;
    if (!this.isHasBuyNumber(row)) {
      toast(SOLD_OUT_TEXT);
      return false;
    }
    const { shopData } = this.save;
    // The cooldown starts with the purchase. `giveBackBuyNumber` clears it by setting the time to
    // 0.
    if (row.CDTime > 0) shopData.setCdTimeById(row.id, TickManager.timestamp);
    shopData.minusGoodsBuyNumberById(row.id, row.limitNum);
    return true;
  }

  /**
   * Undoes `minusBuyNumber` after a failed payment. The limit is not exceeded, even if the goods were refreshed in the
   * meantime.
   */
  giveBackBuyNumber(row: ShopModel): void {
    // With a limit of 3 and 2 left, the purchase is given back. With 3 left, because a refresh
    // came in between, neither the number nor the cooldown changes.
    if (row.limitNum === -1 || this.getBuyNumber(row) >= row.limitNum) return;
    this.save.shopData.addGoodsBuyNumberById(row.id, row.limitNum);
    if (row.CDTime > 0) this.save.shopData.setCdTimeById(row.id, 0);
  }

  /** Takes the price from the player. Returns false and changes nothing if they have too little. */
  minusResource(row: ShopModel, { isShowAmination, targetWorldPoint, enCall }: SpendDisplay = {}): boolean {
    const { moneyType, price } = row;
    if (!this.save.resData.minusResource(moneyType, price, this.getUseType(row))) return false;
    const hasAnimation = moneyType === ResourceType.Coin || moneyType === ResourceType.Diamond;
    if (hasAnimation && isShowAmination && !this.getIsFree(row)) {
      Entry.getController('StatusBarViewController')?.showUseResAnimation({
        upResModel: { resourceType: moneyType, addValue: -price, targetWorldPoint },
        call: enCall,
      });
    }
    return true;
  }

  /**
   * Hands over the goods without checking stock or payment, so the caller must have settled both.
   * A resource goes straight to the balance, other goods that aren't for the board go through the
   * reward window, and goods for the board wait among the unclaimed items.
   */
  addProps(
    row: ShopModel,
    { isShowAmination = false, startWorldPoint, targetWorldPoint, time }: GrantDisplay = {},
  ): void {
    const { shopData, resData, unclaimedData } = this.save;
    const { id, type, items, itemsnum, price } = row;
    // If the shop lists goods, one refresh time is kept for its whole type, otherwise one for
    // these goods alone.
    if (store()?.getShowModelByType(type).length) shopData.setRefreshTimeByType(type, TickManager.timestamp);
    else shopData.setRefreshTimeById(id, TickManager.timestamp);
    if (id === store()?.diamondShopModelID) Entry.getController('PlusPowerViewController')?.addDiamondGetPowerCount();
    const getType = this.getTypeFromModel(row);
    const resource = givenResource(row);
    if (resource !== undefined) {
      // The amount is stored as text: "50" adds 50, and text that doesn't start with a number adds
      // 0 instead of NaN.
      resData.addResource(resource, Number.parseInt(itemsnum, 10) || 0, {
        getType,
        price,
        isNotShowAnimation: !isShowAmination,
        ...(startWorldPoint && { startWorldPoint }),
      });
    } else if (!isForBoard(row)) {
      FunctionsUtils.takeAndShowReward([rewardOfGoods(items, Number(itemsnum))], getType);
    } else {
      unclaimedData.addItem(items, getType);
      // Listeners are told only after the item is stored, so they find it in the save.
      dispatchUnclaimedChange();
      if (isShowAmination && startWorldPoint && targetWorldPoint) {
        const [from, to] = [new Map([[items, startWorldPoint]]), new Map([[items, targetWorldPoint]])];
        Entry.getController('StatusBarViewController')?.showAddProp(from, to, undefined, time);
      }
    }
    PlayerManager.sync();
  }

  trackStoreBuy({ id, price, moneyType, items }: ShopModel, buyPoint: BuyPoint): void {
    trackEvent('StoreBuy', {
      store_id: id,
      store_price: price,
      money_type: moneyType,
      item_type: items,
      buy_way: buyPoint,
    });
  }

  getIsFree(row: ShopModel): boolean {
    return isFree(row);
  }

  getTypeFromModel({ moneyType }: ShopModel): GetType {
    return GET_TYPES[moneyType as ResourceType] ?? GetType.None;
  }

  /**
   * The received resource decides before the shop does. Goods that give power count as `BuyPower`
   * in any shop, while goods of the Treasure shop that give no listed resource count as `BuyItem`.
   */
  getUseType(row: ShopModel): UseType {
    const given = givenResource(row);
    return (given !== undefined && USE_BY_RESOURCE[given]) || (USE_BY_SHOP[row.type as ShopType] ?? UseType.None);
  }

  /**
   * Throws instead of returning undefined, so a purchase without a save stops before anything is
   * taken or granted.
   */
  private get save(): UserDataModel {
    const save = PlayerManager.instance?.userData;
    if (!save) throw new Error('A purchase needs a save, but none is loaded.');
    return save;
  }

  /** Refreshes the goods of this shop if a refresh is due. */
  private refreshShop({ type }: ShopModel): void {
    // Called only for its side effect, so the returned list is ignored.
    store()?.getShowModelByType(type);
  }

  /**
   * Resources without their own text, coins among them, get the message 'tishi_nocoins'.
   */
  private showMissingResource(type: ResourceType): void {
    if (type === ResourceType.Diamond) Entry.getController('GiftPackViewController')?.showSYLB();
    toast(MISSING_RESOURCE_TEXTS[type] ?? 'tishi_nocoins');
  }
}
