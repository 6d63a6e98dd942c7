import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { NetworkManager } from '#net/NetworkManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { SDKAgent } from '../SDKAgent';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';
import { preOrder } from './preOrder';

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
    const { order, refusal } = await preOrder(wish, pb.EnPayType.PAY_TYPE_NONE);
    if (!order) return refusal === undefined ? PayFailCode.NetworkError : PayFailCode.ConfigError;
    const till = Entry.getController('PayViewController');
    if (!till) return PayFailCode.ConfigError;
    if (!(await till.payWithPlayMoney(wish.title ?? wish.details, order.amount / 100))) return PayFailCode.Cancel;
    const paid = await this.payOrder(order.orderId);
    // Also after a lost answer: the list of orders tells whether it was paid.
    await this.paiedCall?.(true);
    return paid;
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
