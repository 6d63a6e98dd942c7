import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { requestGrant } from '#net/askServer';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { SDKAgent } from '../SDKAgent';
import { SDKManager } from '../SDKManager';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';
import { requestPreOrder } from './requestPreOrder';

/** Sells for play money on web pages, which have no payment service. The game server must allow it. */
@registerClass('PayDefaultSDKAgent')
export class PayDefaultSDKAgent extends SDKAgent<PaySDKInfo> implements IPaySDKAgent {
  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    void this.buy(order).then(callback);
  }

  setUserId(_uid: string): void {}

  protected onInit(_info: PaySDKInfo): void {}

  protected onDestroy(): void {}

  private async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    const { order, refusal } = await requestPreOrder(purchase, pb.EnPayType.PAY_TYPE_NONE);
    if (!order) return refusal === undefined ? PayFailCode.NetworkError : PayFailCode.ConfigError;
    if (order.isPaid) return this.deliverOrder(order.orderId).then(() => PayFailCode.None);
    const payWindow = Entry.getController('PayViewController');
    if (!payWindow) return PayFailCode.ConfigError;
    if (!(await payWindow.payWithPlayMoney(purchase.title ?? purchase.details, order.amount / 100)))
      return PayFailCode.Cancel;
    const isPaid = await this.payOrder(order.orderId);
    const isListed = await this.deliverOrder(order.orderId);
    if (isPaid || isListed) return PayFailCode.None;
    return isListed === undefined ? PayFailCode.Elsewhere : PayFailCode.Cancel;
  }

  /**
   * Returns false if the server refuses or its response is lost. Then only the list of paid orders tells whether the
   * order was paid.
   */
  private async payOrder(orderId: string): Promise<boolean> {
    const message = make(pb.NcPlayPaySchema, { orderId });
    try {
      await requestGrant(message);
      return true;
    } catch (error) {
      Logger.warn(`Whether order ${orderId} was paid is not known yet.`, error);
      return false;
    }
  }

  /**
   * Requests the list of paid orders, whose goods are then delivered. Returns true if the list contains this order, and
   * undefined if there was no list.
   */
  private async deliverOrder(orderId: string): Promise<boolean | undefined> {
    let isListed: boolean | undefined;
    await SDKManager.Pay.queryOrder(true, orderId, (_found, orders) => {
      isListed = orders?.some((order) => order.orderId === orderId);
    });
    return isListed;
  }
}
