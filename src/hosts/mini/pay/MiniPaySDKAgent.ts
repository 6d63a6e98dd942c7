import { Entry } from '#framework/Entry';
import type { PLATFORM_TYPE } from '#platform/AppEnum';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { payments } from '#platform/pay/payments';
import { type PreOrder, requestPreOrder } from '#platform/pay/requestPreOrder';
import type { EnErrorCode } from '#schema/apiMsg';
import type { NsIapBuy } from '#schema/pb';
import type { MidasPayment } from '../MiniGame';
import { runtime } from '../runtime';
import { renewLogin } from './renewLogin';

const MAX_LOGINS = 3;

/** Base class for payments on WeChat, QQ and Douyin. */
export abstract class MiniPaySDKAgent extends ChannelPaySDKAgent {
  private loginCount = 0;

  override pay(purchase: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    this.loginCount = 0;
    super.pay(purchase, callback);
  }

  /** System of the device in lower case, such as "ios", "android" or "mac". */
  protected get device(): string {
    return runtime.game.getSystemInfoSync?.().platform?.toLowerCase() ?? '';
  }

  protected get midas(): Omit<MidasPayment, 'prepayId'> {
    const env = this.info?.debug ? 1 : 0;
    return { mode: 'game', env, currencyType: 'CNY', platform: 'android', zoneId: '1' };
  }

  /** Sends a purchase request to the game server. If the login has expired, logs in and sends the request again. */
  protected override async requestOrder(purchase: PayOrderInfo): Promise<PreOrder> {
    const preOrder = await requestPreOrder(purchase, this.payType);
    return (await this.renewLogin(preOrder.refusal)) ? this.requestOrder(purchase) : preOrder;
  }

  /** Logs in again if the server has refused a request because the login has expired. Returns false otherwise. */
  protected async renewLogin(refusal: EnErrorCode | undefined): Promise<boolean> {
    if (this.loginCount >= MAX_LOGINS || !(await renewLogin(refusal))) return false;
    this.loginCount++;
    return true;
  }

  /** Opens a window where the player can copy a link, to pay in a browser. */
  protected payInBrowser(
    platformType: PLATFORM_TYPE,
    payUrl: string,
    { orderId, amount: fen }: NsIapBuy,
    purchase: PayOrderInfo,
  ): PayFailCode {
    const linkWindow = Entry.getController('IosPurchaseViewController');
    if (!linkWindow || !payUrl) return PayFailCode.ConfigError;
    // Without the link, the player cannot pay.
    payments.doubt(orderId);
    const onCopy = () => payments.start(purchase, orderId);
    linkWindow.showView({ platformType, payUrl, amount: fen / 100, onCopy });
    return PayFailCode.Elsewhere;
  }
}
