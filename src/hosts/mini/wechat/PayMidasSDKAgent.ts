import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { showPrompt } from '#net/prompt';
import { buildSettings } from '#platform/buildSettings';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { PlatformManager } from '#platform/PlatformManager';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import {
  EnPayPointType,
  EnPayType,
  NcIapBuySchema,
  NcIapCancelSchema,
  type NsIapBuy,
  type NsIapNeedPay,
} from '#schema/pb';
import { callRuntime } from '../MiniGame';
import { MiniPaySDKAgent } from '../pay/MiniPaySDKAgent';
import { runtime } from '../runtime';

/** Picture of the message card in the customer-service chat for payments. */
const CHAT_PICTURE_URL = `${buildSettings.shareHost}/ormelMerge/wxshare/zhifu.png`;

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
  }

  protected override async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    if (['mac', 'devtools'].includes(this.device)) {
      showPrompt('暂不支持Mac平台支付', '确定', () => {});
      return PayFailCode.ConfigError;
    }
    if (this.device === 'ios') return this.iOSMiniPay(purchase);
    const { order, topUp } = await this.requestOrder(purchase);
    if (topUp && !(await confirmTopUp(purchase, topUp))) {
      this.reportCancel(topUp.orderId);
      return PayFailCode.Cancel;
    }
    if (topUp) return this.awaitPayment(this.topUp(purchase, topUp), topUp.orderId);
    return order ? this.charge(order) : PayFailCode.NetworkError;
  }

  /** The server has already taken the credit, so there is nothing left to pay. */
  protected charge({ orderId }: NsIapBuy): Promise<PayFailCode> {
    return this.awaitPayment(Promise.resolve(), orderId);
  }

  /**
   * Tops up the credit, then sends the purchase request again. Does not top up a second time if the credit is still too
   * low, because the first top-up may only be late.
   */
  private async topUp(purchase: PayOrderInfo, { needBuy, offerId, orderId }: NsIapNeedPay): Promise<void> {
    this.hasToppedUp = true;
    try {
      await callRuntime(runtime.game.requestMidasPayment, { ...this.midas, offerId, buyQuantity: needBuy });
    } catch (error) {
      this.reportCancel(orderId);
      throw error;
    }
    const { order, topUp, refusal } = await this.requestOrder(purchase, orderId);
    if (refusal) throw PromiseError.errorWith('The credit was topped up, but the order was refused.', refusal);
    const isAnswered = order || topUp || refusal !== undefined;
    if (!isAnswered) await this.reportTopUp(purchase, orderId);
  }

  /**
   * Tells the server that the player has paid for an order. Otherwise, the late money could pay another order with the
   * same price.
   */
  private async reportTopUp({ point_type: pointType, pId }: PayOrderInfo, orderId: string): Promise<void> {
    const { payType } = this;
    await this.reportPayment(make(NcIapBuySchema, { pointType, pid: String(pId), payType, afterPay: true, orderId }));
  }

  /**
   * Tells the server that the player has not paid for an order. Otherwise, the late money of another order could pay
   * it.
   */
  private reportCancel(orderId: string): void {
    void this.reportPayment(make(NcIapCancelSchema, { orderId }));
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
