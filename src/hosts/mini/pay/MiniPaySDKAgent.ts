import { Entry } from '#framework/Entry';
import type { PLATFORM_TYPE } from '#platform/AppEnum';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { type PreOrder, requestPreOrder } from '#platform/pay/requestPreOrder';
import type { MidasPayment } from '../MiniGame';
import { runtime } from '../runtime';
import { renewLogin } from './renewLogin';

const MOST_LOGINS = 3;

/** Sells in apps that contain mini games. On iOS nothing may be paid inside of them: there the player pays elsewhere. */
export abstract class MiniPaySDKAgent extends ChannelPaySDKAgent {
  private logins = 0;

  override pay(wish: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    this.logins = 0;
    super.pay(wish, callback);
  }

  /** "ios", "android", "mac"... */
  protected get device(): string {
    return runtime.game.getSystemInfoSync?.().platform?.toLowerCase() ?? '';
  }

  protected get midas(): Omit<MidasPayment, 'prepayId'> {
    const env = this.info?.debug ? 1 : 0;
    return { mode: 'game', env, currencyType: 'CNY', platform: 'android', zoneId: '1' };
  }

  /** With a new login when the old one no longer counts. */
  protected override async requestOrder(wish: PayOrderInfo, afterPay = false): Promise<PreOrder> {
    const answer = await requestPreOrder(wish, this.payType, { afterPay });
    if (this.logins >= MOST_LOGINS || !(await renewLogin(answer.refusal))) return answer;
    this.logins++;
    return this.requestOrder(wish, afterPay);
  }

  /** The player takes a link to a browser and pays there; `fen` is the price. */
  protected payInBrowser(platformType: PLATFORM_TYPE, payUrl: string, fen: number): PayFailCode {
    const links = Entry.getController('IosPurchaseViewController');
    if (!links || !payUrl) return PayFailCode.ConfigError;
    links.showView({ platformType, payUrl, amount: fen / 100 });
    return PayFailCode.Elsewhere;
  }
}
