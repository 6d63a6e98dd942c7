import { registerClass } from '#framework/registry';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { askApp, hearApp, recordOf } from '../app';
import { Waiting } from '../Waiting';

/** Pays in the WeChat app on the same phone. No build has it at present. */
@registerClass('PayWeChatSDKAgent')
export class PayWeChatSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_WX_APP;
  private readonly waiting = new Waiting(false);

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    hearApp('WECHAT_PAY_RESULT', (text) => this.waiting.answer(recordOf(text)?.result === 0));
  }

  protected charge(order: NsIapBuy): Promise<PayFailCode> {
    return this.awaitPayment(this.payInWechat(order), order.orderId);
  }

  private async payInWechat(order: NsIapBuy): Promise<void> {
    const request = JSON.stringify({
      appId: this.info?.appId,
      partnerId: order.mchId,
      prepayId: order.PrePayId,
      packageValue: order.package,
      nonceStr: order.nonceStr,
      timeStamp: order.timeStamp,
      sign: order.paySign,
    });
    const isPaid = await this.waiting.ask(() => askApp({ Android: ['sdk/WxSDKManager', 'startPay'] }, request));
    if (!isPaid) throw new Error('The player has not paid in WeChat.');
  }
}
