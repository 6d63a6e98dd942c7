import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { SDKAgent } from '../SDKAgent';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';

/**
 * The till of a web page. Pages have no payment service, so it takes play money, where the game server allows that;
 * everything else is as with real money: the server makes the order, and what is paid comes with the order query.
 */
@registerClass('PayDefaultSDKAgent')
export class PayDefaultSDKAgent extends SDKAgent<PaySDKInfo> implements IPaySDKAgent {
  paiedCall: IPaySDKAgent['paiedCall'];

  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    void this.buy(order).then(callback);
  }

  setUserId(_uid: string): void {}

  protected onInit(_info: PaySDKInfo): void {}

  protected onDestroy(): void {}

  private async buy(wish: PayOrderInfo): Promise<PayFailCode> {
    const order = await this.openOrder(wish);
    if (typeof order === 'number') return order;
    const till = Entry.getController('PayViewController');
    if (!till) return PayFailCode.ConfigError;
    if (!(await till.payWithPlayMoney(wish.details, order.amount / 100))) return PayFailCode.Cancel;
    const paid = await this.payOrder(order.orderId);
    // Also after a lost answer: the list of orders tells whether it was paid.
    await this.paiedCall?.(true);
    return paid;
  }

  /** The save travels along: the server looks there for what some goods hold. */
  private async openOrder({ point_type, pId, rewards }: PayOrderInfo): Promise<pb.NsIapBuy | PayFailCode> {
    const payType = pb.EnPayType.PAY_TYPE_NONE;
    const message = make(pb.NcIapBuySchema, { pointType: point_type, pid: String(pId), payType, rewards });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_BUY, message);
    const spinner = LoadingManager.instance?.showLoading();
    try {
      await SaveUserDataRequestQueue.appendRequest(request);
      return request.response?.takeResponsePart(pb.NsIapBuySchema)?.content ?? PayFailCode.ConfigError;
    } catch (error) {
      Logger.warn(`No order was made for "${pId}" of point ${point_type}.`, error);
      return request.response ? PayFailCode.ConfigError : PayFailCode.NetworkError;
    } finally {
      LoadingManager.instance?.hideLoading(spinner);
    }
  }

  private async payOrder(orderId: string): Promise<PayFailCode> {
    const message = make(pb.NcPlayPaySchema, { orderId });
    try {
      await NetworkManager.session.POST(pb.EnMid.MID_NC_PLAY_PAY, message).sendAsync();
      return PayFailCode.None;
    } catch (error) {
      Logger.warn(`Whether order ${orderId} was paid is not known yet.`, error);
      return PayFailCode.Cancel;
    }
  }
}
