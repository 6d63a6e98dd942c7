import { PlayerManager } from '#data/PlayerManager';
import type { TopUp } from '#data/parts/SaveNotes';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { PromiseError, UNKONWN_ERROR_CODE } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { OrderType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';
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
  type PayOrder,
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
 * Number of refusals after which the game stops asking for the goods of a payment. With the pauses between the requests,
 * this takes about ten minutes.
 */
const MAX_REFUSALS = 25;

/** Seconds for which the player can buy nothing else while goods are on their way. */
const MAX_DELIVERY_SECONDS = 600;

/**
 * Payments on WeChat. The player pays with credit at WeChat. If the credit is too low, the player tops it up first. On
 * iOS, the player pays in a customer-service chat.
 *
 * The money of a top-up can reach the game server minutes late, and the server does not know for which goods it was paid.
 * So there is one payment at a time: the game asks for the goods of the last one before the player can buy others.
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
  /** True while WeChat shows a payment, as far as the game knows. */
  private isPaying = false;
  /** The running request for the goods of top-ups. */
  private claim: Promise<boolean> | undefined;
  /** True if the server may have sold the goods of `topUps.next` without the game knowing it. */
  private mayBeSold = true;
  /** Changes when `awaitGoods` must end. */
  private awaitCount = 0;

  warmUp(): void {
    Entry.getStatic('AppRouter')?.listenMiniWechatShow((options) => this.onShow(options));
    void this.awaitGoods();
  }

  /** If the response to a request for goods was lost, the list of paid orders shows that the server has sold them. */
  onUnexpectedOrder({ orderId, pointType, pid }: PayOrder): void {
    const isDelivered = PlayerManager.instance?.userResData.getOrderIdsByType(OrderType.Store).includes(orderId);
    const topUp = topUps.forGoods(pointType, pid).at(-1);
    if (topUp && !isDelivered) topUps.remove(topUp.id);
  }

  override pay(purchase: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    // Ends `awaitGoods`. Otherwise, the game could use the money of this payment for the goods of an earlier one.
    this.awaitCount++;
    // If WeChat has never answered, its payment window is closed by now.
    this.isPaying = false;
    super.pay(purchase, (code) => {
      if (!this.isPaying) void this.awaitGoods();
      callback(code);
    });
  }

  protected override async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    if (['mac', 'devtools'].includes(this.device)) {
      showPrompt('暂不支持Mac平台支付', '确定', () => {});
      return PayFailCode.ConfigError;
    }
    if (this.device === 'ios') return this.iOSMiniPay(purchase);
    const code = await this.finishTopUps(purchase);
    if (code !== undefined) return code;
    const { order, topUp } = await this.requestOrder(purchase);
    if (topUp) return (await this.blockInputUntil(this.topUp(purchase, topUp))) ?? PayFailCode.Elsewhere;
    return order ? this.charge(order, purchase) : PayFailCode.NetworkError;
  }

  /** The server has already taken the credit, so there is nothing left to pay. */
  protected charge({ orderId }: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    return this.awaitPayment(Promise.resolve(), purchase, orderId);
  }

  /**
   * Asks for the goods of earlier payments. Returns undefined if the player can pay for new goods, or else the result of
   * the new purchase.
   */
  private async finishTopUps(purchase: PayOrderInfo): Promise<PayFailCode | undefined> {
    if (!topUps.next) return undefined;
    const countForSameGoods = () => topUps.forGoods(purchase.point_type, purchase.pId).length;
    const count = countForSameGoods();
    const hasAnswer = await this.blockInputUntil(
      this.claimGoods().then(
        () => true,
        () => false,
      ),
    );
    if (countForSameGoods() < count) return PayFailCode.None;
    const { paidAt = 0 } = topUps.next ?? {};
    if (TickManager.timestamp - paidAt < MAX_DELIVERY_SECONDS) {
      TipsManager.instance?.show('pay_on_its_way');
      return PayFailCode.Elsewhere;
    }
    return hasAnswer ? undefined : PayFailCode.NetworkError;
  }

  private async topUp(purchase: PayOrderInfo, { needBuy, offerId }: NsIapNeedPay): Promise<PayFailCode> {
    this.hasToppedUp = true;
    this.isPaying = true;
    const { id } = topUps.add(purchase);
    try {
      await callRuntime(runtime.game.requestMidasPayment, { ...this.midas, offerId, buyQuantity: needBuy });
      topUps.confirm(id);
      return PayFailCode.None;
    } catch (error) {
      // After other errors, the player may have paid nevertheless.
      if (CANCEL_CODES.includes((error as RuntimeError).errCode)) topUps.remove(id);
      throw error;
    } finally {
      this.isPaying = false;
      void this.awaitGoods();
    }
  }

  /** Asks the server for the goods of all top-ups for some minutes, because the money can arrive late. */
  private async awaitGoods(): Promise<void> {
    const count = ++this.awaitCount;
    let refusalCount = 0;
    const claim = async () => {
      if (await this.claimGoods()) return;
      refusalCount++;
      throw new Error('The money has not arrived yet.');
    };
    const isWanted = () => this.awaitCount === count && refusalCount < MAX_REFUSALS;
    await retryUntilLoaded('The goods of a payment', claim, isWanted);
    // Confirmed top-ups stay. The game asks for their goods again at each start, and before each purchase.
    if (this.awaitCount === count && refusalCount > 0) topUps.removeUnconfirmed();
  }

  /**
   * Asks the server for the goods of all top-ups. Resolves with false if the money for one of them is missing. Rejects if
   * there is no answer.
   */
  private claimGoods(): Promise<boolean> {
    this.claim ??= this.claimAll().finally(() => {
      this.claim = undefined;
    });
    return this.claim;
  }

  private async claimAll(): Promise<boolean> {
    while (topUps.next) {
      // Then `onUnexpectedOrder` removes the top-up.
      if (this.mayBeSold) await SDKManager.Pay.requestOrders();
      const { next } = topUps;
      if (!next) break;
      this.mayBeSold = true;
      const order = await this.claimGoodsOf(next);
      this.mayBeSold = false;
      if (!order) return false;
      unlistedPurchases.add(next, order.orderId);
      topUps.remove(next.id);
      SDKManager.Pay.pollUntilAnswered();
    }
    return true;
  }

  /** Resolves with undefined if the server refuses. Rejects if there is no answer. */
  private async claimGoodsOf({ point_type: pointType, pId, rewards }: TopUp): Promise<NsIapBuy | undefined> {
    const message = make(NcIapBuySchema, { pointType, pid: pId, payType: this.payType, afterPay: true, rewards });
    try {
      const part = (await requestGrant(message)).takeResponsePart(NsIapBuySchema);
      return part?.isSuccess ? part.content : undefined;
    } catch (error) {
      const { code } = PromiseError.from(error);
      if (code === UNKONWN_ERROR_CODE) throw error;
      await this.renewLogin(code);
      return undefined;
    }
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

/** Returns `rewards` as JSON, for the customer-service chat. */
export function getPayAttachStr({ rewards = [], point_type }: PayOrderInfo): string {
  if (!rewards.length) return '{}';
  const rewardFields = rewards.map(({ type, itemId, amount }) => ({ type, item_id: itemId, amount }));
  if (point_type !== EnPayPointType.MARKET_CARD) return JSON.stringify({ rewards: rewardFields });
  const cards = rewardFields.map(({ type, item_id, amount }) => `${type}_${item_id}_${amount}`).join('|');
  return JSON.stringify({ rewards: [{ item_id: cards }] });
}
