/*
 * Starts the payment through `NBNative.pay` and hands its promise, together with the order's id,
 * to the inherited `awaitPayment`, whose code becomes the result of `charge`.
 */
import { registerClass } from '#framework/classes/registry';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import type { PayFailCode, PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { NBNative } from '../bridges/NBNative';

@registerClass('PayNBSDKAgent')
export class PayNBSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_NBSDK;

  protected charge({ pid, orderId, amount }: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    return this.awaitPayment(NBNative.pay(pid, orderId, amount, purchase.details), orderId);
  }
}
