/*
 * Charges an order through vivo's payment call. The order data and the signature go to the runtime
 * as one JSON text, and the inherited agent waits for the result.
 */
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { callRuntime } from '../MiniGame';
import { runtime } from '../runtime';

@registerClass('PayVivoSDKAgent')
export class PayVivoSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_VIVO_MINI;

  protected charge(order: NsIapBuy): Promise<PayFailCode> {
    const orderInfo = JSON.stringify({
      appId: this.info?.appId,
      cpOrderNumber: order.orderId,
      productName: order.pname,
      productDesc: order.pdesc,
      orderAmount: order.amount,
      notifyUrl: order.notifyUrl,
      vivoSignature: order.paySign,
    });
    // Cancelling arrives through a callback of its own, so a promise is wrapped around the call to
    // turn it into a rejection. The first outcome counts; later ones have no effect.
    const payment = new Promise<string>((resolve, reject) => {
      const cancel = () => reject(PromiseError.errorWith('The player has cancelled the payment.'));
      callRuntime(runtime.quick.pay, { orderInfo, cancel }).then(() => resolve(order.orderId), reject);
    });
    return this.awaitPayment(payment, order.orderId);
  }
}
