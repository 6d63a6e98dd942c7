/*
 * Takes payments through the publisher's library and finds out how they end. `buy` turns iOS
 * players away unless the filter admits them, and `charge` splits by device. Off iOS, the
 * library's callback settles a promise that `awaitPayment` receives together with the order's ID.
 * On iOS that callback is ignored, and `onNotice` starts the wait for the order instead.
 */
import { PlayerManager } from '#data/PlayerManager';
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { showPrompt } from '#net/prompt';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import type { IOSPayFilter } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { SDKManager } from '#platform/SDKManager';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { MiniPaySDKAgent } from '../pay/MiniPaySDKAgent';
import { publishing } from './Publisher';
import type { OrderNotice } from './PublisherPayments';

/** Sells through the publisher's service on Douyin. On iOS, only players that the publisher allows can pay. */
@registerClass('PayTYSDKAgent')
export class PayTYSDKAgent extends MiniPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_TY;
  /**
   * Until the platform delivers a filter, `iOSPayFilter` is false, so no iOS player passes,
   * whatever the level.
   */
  private filter: IOSPayFilter = { iOSPayLevel: 1, iOSPayFilter: false };

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    PlatformManager.instance.platform?.iosPayFilter((filter) => {
      if (filter) this.filter = filter;
    });
    // Registers with the library that `publishing` holds at this moment, so the library must be
    // set before.
    publishing.sdk.onOrderNotifySuccess?.((notice) => this.onNotice(notice));
  }

  override get canPay(): boolean {
    return publishing.sdk.pay !== undefined;
  }

  checkTYIOSCanPay(): boolean {
    const { iOSPayLevel, iOSPayFilter } = this.filter;
    // The limit is inclusive: with an `iOSPayLevel` of 10, level 10 passes and level 9 does not.
    // Without a player the level counts as 0.
    return iOSPayFilter && (PlayerManager.instance?.userData.level ?? 0) >= iOSPayLevel;
  }

  protected override async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    if (this.device !== 'ios' || this.checkTYIOSCanPay()) return super.buy(purchase);
    showPrompt('暂不支持iOS支付', '确定', () => {});
    return PayFailCode.ConfigError;
  }

  protected charge(order: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    if (this.device === 'ios') return this.iosPay(order, purchase);
    const payment = new Promise<string>((resolve, reject) => {
      const refuse = () => reject(PromiseError.errorWith('Douyin reports no payment.'));
      // The library gets `PrePayId`, but the promise resolves with the game's own `orderId`.
      // `catch` passes on a failed call, such as the error for a missing `pay`; otherwise the
      // promise would stay pending, because no callback would come.
      this.requestPayment(order.PrePayId, (notice) => (notice?.paid ? resolve(order.orderId) : refuse())).catch(reject);
    });
    return this.awaitPayment(payment, order.orderId);
  }

  /**
   * Lets the player pay on iOS. For the payment channel `wxnative`, offers a link, because the player then pays in a
   * browser.
   */
  private async iosPay(order: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    const paymentInfo = await this.blockInputUntil(this.requestPayment(order.PrePayId, () => {}));
    // A missing answer ends here too, like every channel that needs no link.
    if (paymentInfo?.channelType !== 'wxnative') return PayFailCode.Elsewhere;
    return this.payInBrowser(PLATFORM_TYPE.BYTEDANCE, paymentInfo.codeUrl ?? '', order, purchase);
  }

  private async requestPayment(orderId: string, notifySuccess: (notice?: Partial<OrderNotice>) => void) {
    const { sdk } = publishing;
    if (!sdk.pay) throw PromiseError.errorWith("The publisher's library cannot take payments.");
    return sdk.pay({ orderId, showLoading: true, customUi: true, notifySuccess });
  }

  private onNotice({ orderId, paid, notified }: OrderNotice): void {
    const isIOS = this.device === 'ios';
    if (isIOS) void SDKManager.Pay.orders.awaitOrder();
    publishing.sdk.customTrack?.(`${isIOS ? 'ios' : 'android'}_order_notify_success`, {
      str_0: `订单id:${orderId}`,
      str_1: `支付成功:${paid}`,
      str_2: `通知成功:${notified}`,
    });
  }
}
