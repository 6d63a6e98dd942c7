/*
 * Passes a signed order to the Android app as JSON and waits for the event WECHAT_PAY_RESULT,
 * which answers `pendingPayment`. `payInWechat` turns that answer into an order id or an error,
 * and the inherited `awaitPayment` makes the final code from it.
 */
import { registerClass } from '#framework/classes/registry';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { onAppEvent, recordOf, tryCallApp } from '../app';
import { PendingAnswer } from '../PendingAnswer';

/** Sells through the WeChat app on the phone. Not used in any build at present. */
@registerClass('PayWeChatSDKAgent')
export class PayWeChatSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_WX_APP;
  private readonly pendingPayment = new PendingAnswer(false);

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    // The comparison is strict: a `result` of 0 means paid, while -2, the text "0" or a missing
    // `result` counts as not paid.
    onAppEvent('WECHAT_PAY_RESULT', (text) => this.pendingPayment.answer(recordOf(text)?.result === 0));
  }

  protected charge(order: NsIapBuy): Promise<PayFailCode> {
    return this.awaitPayment(this.payInWechat(order), order.orderId);
  }

  /** Resolves with the id of the order when the player has paid. */
  private async payInWechat(order: NsIapBuy): Promise<string> {
    const request = JSON.stringify({
      appId: this.info?.appId,
      partnerId: order.mchId,
      prepayId: order.PrePayId,
      packageValue: order.package,
      nonceStr: order.nonceStr,
      timeStamp: order.timeStamp,
      sign: order.paySign,
    });
    const isPaid = await this.pendingPayment.request(() =>
      tryCallApp({ Android: ['sdk/WxSDKManager', 'startPay'] }, request),
    );
    // Throws rather than returning a value, so that `awaitPayment` gets an order id only for a
    // paid order.
    if (!isPaid) throw new Error('The player has not paid in WeChat.');
    return order.orderId;
  }
}
