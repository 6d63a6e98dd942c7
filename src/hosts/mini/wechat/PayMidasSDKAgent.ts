import type { TopUp } from '#data/parts/SaveNotes';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { PromiseError, UNKONWN_ERROR_CODE } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { GameUtils } from '#framework/utils/GameUtils';
import { requestGrant } from '#net/askServer';
import { showPrompt } from '#net/prompt';
import { buildSettings } from '#platform/buildSettings';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { PlatformManager } from '#platform/PlatformManager';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { unlistedPurchases } from '#platform/pay/unlistedPurchases';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import {
  EnPayPointType,
  EnPayType,
  NcIapBuySchema,
  type NsIapBuy,
  NsIapBuySchema,
  type NsIapNeedPay,
} from '#schema/pb';
import { callRuntime, type RuntimeError } from '../MiniGame';
import { MiniPaySDKAgent } from '../pay/MiniPaySDKAgent';
import { runtime } from '../runtime';
import { topUps } from './topUps';

/** Picture of the message card in the customer-service chat for payments. */
const CHAT_PICTURE_URL = `${buildSettings.shareHost}/ormelMerge/wxshare/zhifu.png`;

/** Error codes of WeChat for a payment that the player has cancelled. */
const CANCEL_CODES: readonly (number | undefined)[] = [-2, 1, 7];

/**
 * Number of responses without the goods after which the game stops asking for them. With the pauses between the
 * requests, this takes about ten minutes. `unlistedPurchases` prevents a second payment for the same time.
 */
const MAX_REFUSALS = 25;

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
  /** Functions that ask the server once for the goods of a top-up, by the id of the top-up. */
  private readonly claims = new Map<string, () => Promise<void>>();

  warmUp(): void {
    Entry.getStatic('AppRouter')?.listenMiniWechatShow((options) => this.onShow(options));
    for (const topUp of topUps.list) if (!this.claims.has(topUp.id)) void this.claimGoods(topUp, true);
  }

  protected override async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    if (['mac', 'devtools'].includes(this.device)) {
      showPrompt('暂不支持Mac平台支付', '确定', () => {});
      return PayFailCode.ConfigError;
    }
    if (this.device === 'ios') return this.iOSMiniPay(purchase);
    // Otherwise, the server could sell these goods for money that has just arrived for others.
    const others = topUps.list.filter((each) => each.point_type !== purchase.point_type || each.pId !== purchase.pId);
    await this.blockInputUntil(Promise.allSettled(others.map(({ id }) => this.claims.get(id)?.())));
    const { order, topUp } = await this.requestOrder(purchase);
    if (topUp) return this.awaitPayment(this.topUp(purchase, topUp), purchase, topUp.orderId);
    return order ? this.charge(order, purchase) : PayFailCode.NetworkError;
  }

  /** The server has already taken the credit, so there is nothing left to pay. */
  protected charge({ orderId }: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    return this.awaitPayment(Promise.resolve(), purchase, orderId);
  }

  /** Resolves with false if the server has already sold the goods when WeChat confirms the payment. */
  private async topUp(purchase: PayOrderInfo, { needBuy, offerId, orderId }: NsIapNeedPay): Promise<boolean> {
    this.hasToppedUp = true;
    const payment = { ...this.midas, offerId, buyQuantity: needBuy, ...(orderId && { outTradeNo: orderId }) };
    const topUp = topUps.add(purchase);
    try {
      await callRuntime(runtime.game.requestMidasPayment, payment);
      if (unlistedPurchases.wasListed(topUp.id)) return false;
      topUps.markPaid(topUp);
      return true;
    } catch (error) {
      // Otherwise, the game could buy the goods with credit that the player gets later.
      if (CANCEL_CODES.includes((error as RuntimeError).errCode)) topUps.remove(topUp.id);
      throw error;
    } finally {
      // Also after a failure, because the money can arrive nevertheless.
      void this.claimGoods(topUp);
    }
  }

  /**
   * Asks the server for the goods of a payment, because some servers take the money from WeChat only now. Repeats the
   * request for some minutes, because the money can arrive late. `mayBeSold` is true if the server may have sold the
   * goods already.
   */
  private async claimGoods(topUp: TopUp, mayBeSold = false): Promise<void> {
    const { id, point_type: pointType, pId, rewards } = topUp;
    const pid = String(pId);
    const message = make(NcIapBuySchema, { pointType, pid, payType: this.payType, afterPay: true, rewards });
    let refusalCount = 0;
    let wasAsked = mayBeSold;
    const claim = async () => {
      // If only the answer was lost, the server has sold the goods, and another request could buy them again.
      if (wasAsked) await requestPaidOrders();
      if (!topUps.has(id)) return;
      if (!topUps.canBePaid(id)) throw new Error('The money of another payment comes first.');
      wasAsked = true;
      const response = await requestGrant(message).catch(async (error: unknown) => {
        const { code } = PromiseError.from(error);
        if (code === UNKONWN_ERROR_CODE) throw error;
        refusalCount++;
        if (!(await this.renewLogin(code))) unlistedPurchases.remove(topUp);
        throw error;
      });
      if (!response.takeResponsePart(NsIapBuySchema)?.isSuccess) {
        refusalCount++;
        throw new Error('The money has not arrived yet.');
      }
      void SDKManager.Pay.queryOrder();
    };
    this.claims.set(id, claim);
    const isWanted = () => topUps.has(id) && refusalCount < MAX_REFUSALS;
    await retryUntilLoaded('The goods of a payment', claim, isWanted);
    this.claims.delete(id);
    topUps.remove(id);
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

/** Requests the list of paid orders. Rejects if no list arrives. */
async function requestPaidOrders(): Promise<void> {
  let hasList = false;
  await SDKManager.Pay.queryOrder(false, undefined, (_found, orders) => {
    hasList = orders !== undefined;
  });
  if (!hasList) throw new Error('No list of paid orders has arrived.');
}

/** Returns `rewards` as JSON, for the customer-service chat. */
export function getPayAttachStr({ rewards = [], point_type }: PayOrderInfo): string {
  if (!rewards.length) return '{}';
  const rewardFields = rewards.map(({ type, itemId, amount }) => ({ type, item_id: itemId, amount }));
  if (point_type !== EnPayPointType.MARKET_CARD) return JSON.stringify({ rewards: rewardFields });
  const cards = rewardFields.map(({ type, item_id, amount }) => `${type}_${item_id}_${amount}`).join('|');
  return JSON.stringify({ rewards: [{ item_id: cards }] });
}
