import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { i18nManager } from '#framework/texts/i18nManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { requestGrant } from '#net/askServer';
import { showPrompt } from '#net/prompt';
import { buildSettings } from '#platform/buildSettings';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { PlatformManager } from '#platform/PlatformManager';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { EnPayPointType, EnPayType, NcIapBuySchema, type NsIapBuy, type NsIapNeedPay } from '#schema/pb';
import { callRuntime, type RuntimeError } from '../MiniGame';
import { MiniPaySDKAgent } from '../pay/MiniPaySDKAgent';
import { runtime } from '../runtime';

/** Picture of the message card in the customer-service chat for payments. */
const CHAT_PICTURE_URL = `${buildSettings.shareHost}/ormelMerge/wxshare/zhifu.png`;

/** Codes with which WeChat says that the player has cancelled the payment. */
const CANCEL_CODES: readonly number[] = [-2, 1, 7];

/** Storage key of the goods that the player has paid for, until the server has accepted the report of the payment. */
const KEY = 'wechat_top_ups';
/** Returns what is stored under `KEY`: the ids of the goods, each with its `EnPayPointType`. */
const getUnreportedTopUps = () => PrefUtils.getObject<Record<string, EnPayPointType>>(KEY);

/**
 * Payments on WeChat. The player pays with credit at WeChat. If the credit is too low, the player tops it up first. On
 * iOS, the player pays in a customer-service chat.
 */
@registerClass('PayMidasSDKAgent')
export class PayMidasSDKAgent extends MiniPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_WX_MIDAS;
  /**
   * True once a top-up has started. From then on, the game no longer requests the paid purchases each time it is shown
   * again.
   */
  private hasToppedUp = false;
  private isInChat = false;

  warmUp(): void {
    Entry.getStatic('AppRouter')?.listenMiniWechatShow((options) => this.onShow(options));
    for (const [pid, pointType = 0] of Object.entries(getUnreportedTopUps())) void this.reportTopUp(pid, pointType);
  }

  protected override async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    if (['mac', 'devtools'].includes(this.device)) {
      showPrompt('暂不支持Mac平台支付', '确定', () => {});
      return PayFailCode.ConfigError;
    }
    if (this.device === 'ios') return this.iOSMiniPay(purchase);
    const { order, topUp } = await this.requestOrder(purchase);
    if (topUp && !(await confirmTopUp(purchase, topUp))) {
      void SDKManager.Pay.queryOrder(false, topUp.orderId);
      return PayFailCode.Cancel;
    }
    if (topUp) return this.awaitPayment(this.topUp(purchase, topUp), topUp.orderId);
    return order ? this.charge(order) : PayFailCode.NetworkError;
  }

  /** The server has already taken the credit, so there is nothing left to pay. */
  protected charge({ orderId }: NsIapBuy): Promise<PayFailCode> {
    return this.awaitPayment(Promise.resolve(), orderId);
  }

  private async topUp(
    { point_type: pointType, pId }: PayOrderInfo,
    { needBuy, offerId, orderId }: NsIapNeedPay,
  ): Promise<void> {
    this.hasToppedUp = true;
    const payment = callRuntime(runtime.game.requestMidasPayment, { ...this.midas, offerId, buyQuantity: needBuy });
    await payment.catch((error: RuntimeError) => {
      // After other errors, the player may have paid.
      if (CANCEL_CODES.includes(error.errCode ?? 0)) void SDKManager.Pay.queryOrder(false, orderId);
      throw error;
    });
    void this.reportTopUp(String(pId), pointType);
  }

  /**
   * Tells the server for which goods the player has paid. Repeats the report until the server accepts it. Otherwise, the
   * late money could pay other goods with the same price.
   */
  private async reportTopUp(pid: string, pointType: EnPayPointType): Promise<void> {
    const message = make(NcIapBuySchema, { pointType, pid, payType: this.payType, afterPay: true });
    const report = () =>
      requestGrant(message).catch(async (error: unknown) => {
        await this.renewLogin(PromiseError.from(error).code);
        throw error;
      });
    const answer = retryUntilLoaded('The answer to a payment', report, () => true);
    PrefUtils.setObject(KEY, { ...getUnreportedTopUps(), [pid]: pointType });
    await answer;
    const { [pid]: _, ...others } = getUnreportedTopUps();
    PrefUtils.setObject(KEY, others);
  }

  private async iOSMiniPay(purchase: PayOrderInfo): Promise<PayFailCode> {
    let code = PayFailCode.Cancel;
    await Entry.getController('PayViewController')?.showViewWithCallback(() => {
      code = this.openChat(purchase);
    });
    return code;
  }

  /** Opens a customer-service chat. `chatInfo` tells the service what the player wants to buy. */
  private openChat(wish: PayOrderInfo): PayFailCode {
    const { platform } = PlatformManager.instance;
    if (!platform || !runtime.game.openCustomerServiceConversation) return PayFailCode.ConfigError;
    const chatInfo = {
      uid: wish.userId,
      pid: String(wish.pId),
      type: String(wish.point_type),
      attach: getPayAttachStr(wish),
      env: GameUtils.isTest() ? 'dev' : 'release',
    };
    this.isInChat = true;
    platform.openCustomerServiceConversation(true, {
      sessionFrom: `store-buy:${JSON.stringify(chatInfo)}`,
      sendMessageImg: CHAT_PICTURE_URL,
    });
    return PayFailCode.Elsewhere;
  }

  private onShow({ referrerInfo }: LaunchOptions): void {
    const errno = referrerInfo?.extraData?.errno;
    if (errno) trackEvent('BuyErrorCode', { errno: String(errno), appid: referrerInfo?.appId ?? '' });
    if (this.hasToppedUp) return;
    void SDKManager.Pay.queryOrder(this.isInChat);
    this.isInChat = false;
  }
}

/**
 * WeChat accepts top-ups only in certain amounts. If the amount is larger than the price, asks the player to confirm
 * it.
 */
function confirmTopUp({ price }: PayOrderInfo, { needBuy }: NsIapNeedPay): Promise<boolean> {
  const topUp = needBuy / 100;
  if (topUp <= price) return Promise.resolve(true);
  return new Promise((resolve) => {
    const prompt = Entry.getController('CommonViewController');
    if (!prompt) return resolve(false);
    const [yes, no] = [() => resolve(true), () => resolve(false)];
    const button = i18nManager.getLabel('UI_pay_more_yes', [topUp]);
    prompt.showTip(i18nManager.getLabel('UI_pay_more', [topUp, price]), yes, no, button);
  });
}

/** Returns `rewards` as JSON, for the customer-service chat. */
export function getPayAttachStr({ rewards = [], point_type }: PayOrderInfo): string {
  if (!rewards.length) return '{}';
  const rewardFields = rewards.map(({ type, itemId, amount }) => ({ type, item_id: itemId, amount }));
  if (point_type !== EnPayPointType.MARKET_CARD) return JSON.stringify({ rewards: rewardFields });
  const cards = rewardFields.map(({ type, item_id, amount }) => `${type}_${item_id}_${amount}`).join('|');
  return JSON.stringify({ rewards: [{ item_id: cards }] });
}
