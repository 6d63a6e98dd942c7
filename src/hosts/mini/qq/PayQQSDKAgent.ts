/*
 * Charges a QQ player for an order that the game server has created. On iOS the player gets a link
 * for the browser; elsewhere the runtime's Midas call takes the payment.
 */
import { registerClass } from '#framework/classes/registry';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import type { PayFailCode, PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { callRuntime } from '../MiniGame';
import { MiniPaySDKAgent } from '../pay/MiniPaySDKAgent';
import { runtime } from '../runtime';

@registerClass('PayQQSDKAgent')
export class PayQQSDKAgent extends MiniPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_QQ_MINI_IAP;

  protected async charge(order: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    if (this.device === 'ios') return this.payInBrowser(PLATFORM_TYPE.QQ, order.payUrl, order, purchase);
    const payment = { ...this.midas, starCurrency: order.amount, prepayId: order.PrePayId };
    // The runtime's own answer is dropped; the promise yields the order number instead.
    const result = callRuntime(runtime.game.requestMidasPayment, payment).then(() => order.orderId);
    return this.awaitPayment(result, order.orderId);
  }
}
