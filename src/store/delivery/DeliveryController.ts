import { clearExpired, recordBought } from '#activity/boughtTools';
import { featuresLoaded } from '#common/Feature';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { canBeGranted, hasUndeliverable, recordUndeliverable } from '#common/rewards/rewardHandlers';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { MergeItemModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { ResourceChangeOptions } from '#data/parts/UserResDataModel';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { OrderType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { AnalyticsChannel } from '#platform/analytics/AnalyticsSDKInfo';
import { payments } from '#platform/pay/payments';
import { POINTS_GRANTED_BY_GAME } from '#platform/pay/pointsGrantedByGame';
import { SDKManager } from '#platform/SDKManager';
import { EnRewardType as Kind, type PayOrder, EnPayPointType as Point } from '#schema/pb';
import { OrderFault, orderFault } from './orderFault';
import { deliveryHandlerOf, goodsSeen, orderDelivered } from './paidMoments';
import { priceOfOrder } from './priceOfOrder';

/**
 * Maximum number of lists of paid purchases in a row. Without this limit, the game would request lists forever if the
 * server kept listing a closed purchase.
 */
const MAX_QUERIES = 3;

/**
 * Delivers each paid purchase once. When the server lists a purchase, it also sends a save that already contains most
 * of the goods.
 * This class records and reports the purchase, shows the goods, and asks the server to close the purchase.
 */
@controller('DeliveryController')
export class DeliveryController extends BaseController {
  private readonly reportedIds = new Set<string>();
  private queryCount = 0;
  /** Resolves when the last list has been handled. */
  private lastList = Promise.resolve();

  override onGameStart(): void {
    SDKManager.Pay.queryOrderCall = (orders) => {
      // One after another: a newer list deletes stored ids, and an older one would then deliver these orders again.
      this.lastList = this.lastList
        .then(() => this.getOrderReward([...orders]))
        .catch((error: unknown) => Logger.error('Paid goods could not be delivered.', error));
    };
    SDKManager.Pay.agent?.checkDispelOrder?.();
    featuresLoaded.attach('DeliveryController', () => hasUndeliverable() && void SDKManager.Pay.orders.check());
  }

  /** Handles the server's list of paid purchases that are not closed yet. */
  async getOrderReward(orders: readonly PayOrder[]): Promise<void> {
    recordUndeliverable(orders.flatMap(({ rewards }) => rewards ?? []));
    if (!orders.length) clearExpired();
    const isOver = await this.checkOrderOver(orders).catch((error: unknown) => {
      Logger.warn('An order could not be closed. The server will list it again.', error);
      return true;
    });
    if (!isOver && ++this.queryCount < MAX_QUERIES) {
      void SDKManager.Pay.orders.refresh();
      return;
    }
    this.queryCount = 0;
    const deliveredIds = PlayerManager.instance?.userResData.getOrderIdsByType(OrderType.Store) ?? [];
    // Continues even if a purchase could not be closed, so that it does not block later ones.
    this.sendOrderReward(orders.filter(({ orderId }) => !deliveredIds.includes(orderId)));
  }

  /**
   * Closes one purchase that was delivered, but is still on the server's list. Returns false if there was one: the
   * caller must request a new list. Otherwise returns true.
   * Also deletes stored ids of purchases that the server no longer lists, up to this purchase.
   */
  async checkOrderOver(orders: readonly PayOrder[]): Promise<boolean> {
    const save = PlayerManager.instance?.userResData;
    const deliveredIds = [...(save?.getOrderIdsByType(OrderType.Store) ?? [])];
    const ids = new Set(orders.map(({ orderId }) => orderId));
    const firstListedIndex = deliveredIds.findIndex((id) => ids.has(id));
    const unlistedIds = firstListedIndex < 0 ? deliveredIds : deliveredIds.slice(0, firstListedIndex);
    for (const id of unlistedIds) save?.deleteOrderId(OrderType.Store, id);
    const order = orders.find(({ orderId }) => orderId === deliveredIds[firstListedIndex]);
    if (!order) return true;
    PlayerManager.synchronizeUserData();
    await SDKManager.Pay.finshBuy(order.pointType, order.pid, order.orderId);
    return false;
  }

  /**
   * True if the purchase has valid rewards and the game can grant all of them now. An invalid purchase is reported
   * once.
   */
  checkRewardIsValid({ orderId, pid, rewards }: PayOrder): boolean {
    const fault = orderFault(rewards, (id) => MergeItemModel.getModelById(id) !== undefined);
    if (fault === OrderFault.None) return rewards.every(canBeGranted);
    if (this.reportedIds.has(orderId)) return false;
    this.reportedIds.add(orderId);
    Logger.error(`Order ${orderId} of "${pid}" has invalid rewards and is not delivered (OrderFault ${fault}).`);
    trackEvent('ConfigError', { gift_id: pid, error_code: fault });
    return false;
  }

  /**
   * Delivers the first purchase that can be delivered. Then requests a new list, because the server may deliver one
   * purchase for each list.
   */
  sendOrderReward(orders: readonly PayOrder[]): void {
    const order = orders.find((each) => this.checkRewardIsValid(each));
    const save = PlayerManager.instance;
    if (!order || !save) return;
    const { orderId, pid, pointType } = order;
    const price = priceOfOrder(order);
    // The server closes the order only if it finds the id in this list of the save.
    save.userResData.addOrderId(OrderType.Store, orderId);
    payments.deliver(orderId);
    trackEvent('MoneyBuy', { gift_id: pid, order_id: orderId, price });
    orderDelivered.emit(order);
    save.userData.shopData.isPaid = true;
    this.grantGoods(order);
    const goods = { ...order, rewards: [...recordBought(order.rewards, order.time)] };
    // Not earlier, because the phone can end the game after each write, and the id must not be stored without the goods.
    PlayerManager.synchronizeUserData();
    reportToAdvertiser(order, save.userData.level);
    SDKManager.Pay.finshBuy(pointType, pid, orderId)
      .catch((error: unknown) => {
        Logger.warn(`Order ${orderId} could not be closed. The game tries again when the server lists it.`, error);
      })
      .finally(() => void SDKManager.Pay.orders.refresh());
    this.showGoods(goods);
    dispatch(EventName.GIFT_PACK_UP);
    dispatchUnclaimedChange();
    trackEvent('FinishBuy', { order_id: orderId, gift_id: pid });
    Entry.getManager(PlayerPayTagManager)?.addRechargeAmount(price);
    dispatch(EventName.UPDATE_BUTTONS);
  }

  /** Options for granting the rewards of a purchase: no animation, and no extra upload of the save. */
  getResourceExtraInfo(order: PayOrder): ResourceChangeOptions {
    return { isNotShowAnimation: true, isNotSaveData: true, getType: GetType.MoneyBuy, price: priceOfOrder(order) };
  }

  private grantGoods(order: PayOrder): void {
    const { pointType, rewards } = order;
    const keep = deliveryHandlerOf(pointType)?.keep;
    if (keep) {
      keep(rewards);
      return;
    }
    // Normally, a delivery handler takes these goods. If its code is not loaded, they are granted here.
    if (POINTS_GRANTED_BY_GAME.includes(pointType)) {
      FunctionsUtils.takePbRewards(rewards, GetType.MoneyBuy);
      return;
    }
    const options = this.getResourceExtraInfo(order);
    for (const reward of rewards) FunctionsUtils.refreshAfterPay(reward, options);
    if (rewards.some(({ type }) => type === Kind.REWARD_TYPE_ZODIAC)) dispatch(EventName.UP_ZODIAC);
    if (pointType !== Point.POINT_GIFT) return;
    for (const { type, itemId, amount } of rewards) {
      if (type === Kind.REWARD_TYPE_MERGE_ITEM)
        Entry.getController('CardController')?.trackCardBoxGet(itemId, 1, amount);
    }
  }

  private showGoods(order: PayOrder): void {
    const handler = deliveryHandlerOf(order.pointType);
    if (handler) handler.show?.(order);
    else FunctionsUtils.showFullScreenRewardViewWithPbData(order.rewards, () => goodsSeen.emit(order));
  }
}

/**
 * Reports the purchase to the analytics channel `DN`, which expects the price in fen (1/100 yuan) and the time in
 * milliseconds.
 */
function reportToAdvertiser(order: PayOrder, level: number): void {
  const { orderId, pid } = order;
  SDKManager.Analytics.trackEvent('kwendo_pay_on_account')
    .parameter('level_id', String(level))
    .parameter('gift_id', pid)
    .parameter('gift_price', String(Math.round(priceOfOrder(order) * 100)))
    .parameter('token_type', Entry.getManager('GameAdManager')?.getDnType(pid) ?? '')
    .parameter('order_id', orderId)
    .parameter('order_timestamp', String(TickManager.timestamp * 1000))
    .parameter('is_replenish', '0')
    .flush(AnalyticsChannel.DN);
}
