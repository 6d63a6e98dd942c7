import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { GameUtils } from '#framework/utils/GameUtils';
import * as pb from '#schema/pb';
import { SDKAgent } from '../SDKAgent';
import { SDKManager } from '../SDKManager';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';
import { requestPreOrder } from './requestPreOrder';

/**
 * Sells for play money on web pages, which have no payment service. Only in test builds, and only if the game server
 * accepts play money.
 */
@registerClass('PayDefaultSDKAgent')
export class PayDefaultSDKAgent extends SDKAgent<PaySDKInfo> implements IPaySDKAgent {
  get canPay(): boolean {
    return GameUtils.isTest();
  }

  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    void this.buy(order).then(callback);
  }

  setUserId(_uid: string): void {}

  protected onInit(_info: PaySDKInfo): void {}

  protected onDestroy(): void {}

  private async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    const { order, refusal } = await requestPreOrder(purchase, pb.EnPayType.PAY_TYPE_NONE);
    if (!order) return refusal === undefined ? PayFailCode.NetworkError : PayFailCode.ConfigError;
    const payWindow = Entry.getController('PayViewController');
    if (!payWindow) return PayFailCode.ConfigError;
    if (!(await payWindow.payWithPlayMoney(purchase.title ?? purchase.details, purchase.price)))
      return PayFailCode.Cancel;
    return this.deliverOrder(order.orderId);
  }

  /**
   * Requests the list of paid orders, whose goods are then delivered. A server that accepts play money takes this
   * request as the payment.
   */
  private async deliverOrder(orderId: string): Promise<PayFailCode> {
    try {
      const orders = await SDKManager.Pay.pollOrders(orderId);
      return orders.some((order) => order.orderId === orderId) ? PayFailCode.None : PayFailCode.Cancel;
    } catch (error) {
      Logger.warn('It is not known yet if the order was paid.', error);
      return PayFailCode.Elsewhere;
    }
  }
}
