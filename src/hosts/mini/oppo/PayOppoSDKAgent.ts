/*
 * Pays through OPPO's runtime in two steps. `requestOrder` obtains a pre-order, stating the
 * runtime's version, and `charge` passes the signed order to the runtime's payment function.
 */
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import type { PayFailCode, PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { type PreOrder, requestPreOrder } from '#platform/pay/requestPreOrder';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { callRuntime } from '../MiniGame';
import { renewLogin } from '../pay/renewLogin';
import { runtime } from '../runtime';

@registerClass('PayOppoSDKAgent')
export class PayOppoSDKAgent extends ChannelPaySDKAgent {
  /** OPPO uses the payment type of vivo. */
  protected readonly payType = EnPayType.PAY_TYPE_VIVO_MINI;

  protected override async requestOrder(purchase: PayOrderInfo): Promise<PreOrder> {
    const preOrder = await requestPreOrder(purchase, this.payType, { engineVersion: this.engineVersion() });
    // Not awaited, so the pre-order is returned without waiting for the login. The handler keeps a
    // failed renewal from becoming an unhandled rejection.
    renewLogin(preOrder.refusal).catch((error: unknown) => Logger.warn('The login could not be renewed.', error));
    return preOrder;
  }

  protected charge({ orderId, token, timeStamp: timestamp, paySign }: NsIapBuy): Promise<PayFailCode> {
    const payment = { appId: this.info?.appId ?? '', token, timestamp, paySign, orderNo: orderId };
    // The runtime's answer is ignored: success simply resolves to the id of the order being
    // charged.
    const result = callRuntime(runtime.quick.pay, payment).then(() => orderId);
    return this.awaitPayment(result, orderId);
  }

  private engineVersion(): string {
    try {
      // A runtime without the function, or without a version, gives an empty text. The order is
      // then requested all the same.
      return String(runtime.quick.getSystemInfoSync?.().platformVersionCode ?? '');
    } catch (error) {
      Logger.info('The runtime did not return its version.', error);
      return '';
    }
  }
}
