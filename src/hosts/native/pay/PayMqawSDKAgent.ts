import { registerClass } from '#framework/classes/registry';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { MqawNative } from '../bridges/MqawNative';

/**
 * Lets the player pay on a web page. When the player returns, the app reports it, and the game requests the paid
 * orders.
 */
@registerClass('PayMqawSDKAgent')
export class PayMqawSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_MQASDK;

  override isNativeH5Pay(): boolean {
    return true;
  }

  protected async charge({ pid, pname, amount, orderId }: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    const order = {
      goodsId: pid,
      goodsName: pname,
      amount: Math.round(amount / 100),
      count: purchase.propCount || 1,
      orderId,
    };
    return MqawNative.pay(order, () => {}) ? PayFailCode.Elsewhere : PayFailCode.ConfigError;
  }
}
