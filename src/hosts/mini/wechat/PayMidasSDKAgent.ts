import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { GameUtils } from '#framework/utils/GameUtils';
import { showPrompt } from '#net/prompt';
import { buildSettings } from '#platform/buildSettings';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { PlatformManager } from '#platform/PlatformManager';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import { EnPayPointType, EnPayType, type NsIapBuy, type NsIapNeedPay } from '#schema/pb';
import { callRuntime, type RuntimeError } from '../MiniGame';
import { MiniPaySDKAgent } from '../pay/MiniPaySDKAgent';
import { runtime } from '../runtime';
import { isMoneyDue, latestOf, TopUpClaims } from './TopUpClaims';

/** Picture of the message card in the customer-service chat for payments. */
const CHAT_PICTURE_URL = `${buildSettings.shareHost}/ormelMerge/wxshare/zhifu.png`;

/** Error codes of WeChat for a payment that the player has cancelled. */
const CANCEL_CODES: readonly (number | undefined)[] = [-2, 1, 7];

/**
 * Payments on WeChat. The player pays with credit at WeChat. If the credit is too low, the player tops it up first. On
 * iOS, the player pays in a customer-service chat.
 *
 * The money of a top-up can reach the game server minutes late, and the server does not know for which goods the player has
 * paid. So there is one payment at a time: the player can buy other goods when those of the last payment have arrived.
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
  private readonly claims = new TopUpClaims((refusal) => this.renewLogin(refusal));

  get usesCredit(): boolean {
    return this.device !== 'ios';
  }

  warmUp(): void {
    Entry.getStatic('AppRouter')?.listenMiniWechatShow((options) => this.onShow(options));
    void this.claims.repeat();
  }

  protected override async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    if (['mac', 'devtools'].includes(this.device)) {
      showPrompt('暂不支持Mac平台支付', '确定', () => {});
      return PayFailCode.ConfigError;
    }
    if (this.device === 'ios') return this.iOSMiniPay(purchase);
    // Otherwise, the game could use the money of this payment for the goods of an earlier one.
    const continueClaims = this.claims.pause();
    let payment: Promise<PayFailCode> | undefined;
    try {
      const code = await this.finishTopUps(purchase);
      if (code !== undefined) return code;
      const { order, topUp } = await this.requestOrder(purchase);
      if (!topUp) return order ? await this.charge(order, purchase) : PayFailCode.NetworkError;
      payment = this.topUp(purchase, topUp).finally(continueClaims);
      return (await this.blockInputUntil(payment)) ?? PayFailCode.Elsewhere;
    } finally {
      if (!payment) continueClaims();
    }
  }

  /**
   * The server has already taken the credit, so there is nothing left to pay. If the player has paid for the same goods
   * before, that money has just arrived.
   */
  protected charge({ orderId }: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    const topUp = latestOf(topUpsFor(purchase));
    if (topUp) payments.setOrder(topUp.id, orderId);
    else payments.start(purchase, orderId);
    return this.awaitPayment(Promise.resolve(orderId), orderId);
  }

  /**
   * Claims the goods of earlier payments. Returns undefined if the player can pay for new goods now. Otherwise returns the
   * result of the new purchase.
   */
  private async finishTopUps(purchase: PayOrderInfo): Promise<PayFailCode | undefined> {
    if (!payments.topUps.length) return undefined;
    const countTopUps = () => ({ all: payments.topUps.length, forSameGoods: topUpsFor(purchase).length });
    const before = countTopUps();
    const claim = this.claims.claim().then(
      () => true,
      () => false,
    );
    const hasAnswer = await this.blockInputUntil(claim);
    const { all, forSameGoods } = countTopUps();
    if (forSameGoods < before.forSameGoods) return PayFailCode.None;
    // The goods that have just been sold can be a part of the new ones, such as one of two tracks of a pass.
    if (all < before.all) return PayFailCode.GoodsPending;
    if (payments.topUps.some(isMoneyDue)) return PayFailCode.GoodsPending;
    return hasAnswer ? undefined : PayFailCode.NetworkError;
  }

  private async topUp(purchase: PayOrderInfo, { needBuy, offerId }: NsIapNeedPay): Promise<PayFailCode> {
    this.hasToppedUp = true;
    const id = payments.startTopUp(purchase, needBuy);
    try {
      await callRuntime(runtime.game.requestMidasPayment, { ...this.midas, offerId, buyQuantity: needBuy });
      payments.confirm(id);
      return PayFailCode.None;
    } catch (error) {
      // After other errors, the player may have paid nevertheless.
      if (CANCEL_CODES.includes((error as RuntimeError).errCode)) payments.remove(id);
      else payments.doubt(id);
      throw error;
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
    payments.startInChat(wish);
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
    const { orders } = SDKManager.Pay;
    void (this.isInChat ? orders.awaitOrder() : orders.check());
    this.isInChat = false;
  }
}

const topUpsFor = ({ pId }: PayOrderInfo) => payments.topUps.filter(({ pid }) => pid === String(pId));

/** Returns `rewards` as JSON, for the customer-service chat. */
export function getPayAttachStr({ rewards = [], point_type }: PayOrderInfo): string {
  if (!rewards.length) return '{}';
  const rewardFields = rewards.map(({ type, itemId, amount }) => ({ type, item_id: itemId, amount }));
  if (point_type !== EnPayPointType.MARKET_CARD) return JSON.stringify({ rewards: rewardFields });
  const cards = rewardFields.map(({ type, item_id, amount }) => `${type}_${item_id}_${amount}`).join('|');
  return JSON.stringify({ rewards: [{ item_id: cards }] });
}
