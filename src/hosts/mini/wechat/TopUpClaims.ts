import { PlayerManager } from '#data/PlayerManager';
import type { TopUp } from '#data/parts/SaveNotes';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { PromiseError, UNKONWN_ERROR_CODE } from '#framework/async/PromiseError';
import { OrderType } from '#framework/constants/ResourceDefine';
import { delayPromise } from '#framework/utils/GameUtils';
import { requestGrant } from '#net/askServer';
import { openPayments } from '#platform/pay/openPayments';
import { SDKManager } from '#platform/SDKManager';
import type { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnPayType, NcIapBuySchema, type NsIapBuy, NsIapBuySchema, type PayOrder } from '#schema/pb';
import { mustWait, topUps } from './topUps';

/**
 * Number of refusals after which `repeat` ends. With the pauses between the requests, this takes about ten minutes.
 */
const MAX_REFUSALS = 25;

/** Number of refusals after which `repeat` removes expired top-ups. Before that, the server may only be busy. */
const MIN_REFUSALS = 5;

const SECONDS_AFTER_REFUSAL = 1;

/** Requests the goods of top-ups from the game server, which sells them when the money has arrived. */
export class TopUpClaims {
  private running: Promise<readonly TopUp[]> | undefined;
  /** True if the server may have sold the goods of `topUps.next` without the game knowing it. */
  private mayBeSold = true;
  /** Number of calls of `repeat` and `pause`. Each call ends the previous `repeat`. */
  private callCount = 0;

  constructor(
    /** Logs in again if the server has refused a request because the login has expired. */
    private readonly renewLogin: (refusal: EnErrorCode) => Promise<boolean>,
  ) {}

  /** Claims the goods of all top-ups for some minutes, because the money can arrive late. */
  async repeat(): Promise<void> {
    const call = ++this.callCount;
    let refusalCount = 0;
    const claim = async () => {
      const unpaid = await this.claim();
      if (!unpaid.length) return;
      refusalCount++;
      // Not if a purchase has ended `repeat`: it assumes that the goods of each top-up that disappears were sold.
      if (this.callCount === call && refusalCount >= MIN_REFUSALS) topUps.removeExpired(unpaid);
      throw new Error('The money has not arrived yet.');
    };
    const isWanted = () => this.callCount === call && refusalCount < MAX_REFUSALS;
    await retryUntilLoaded('The goods of a payment', claim, isWanted);
  }

  /** Ends `repeat`. Returns a function that calls it again, unless `repeat` or `pause` was called in the meantime. */
  pause(): () => void {
    const call = ++this.callCount;
    return () => {
      if (this.callCount === call) void this.repeat();
    };
  }

  /**
   * Claims the goods of all top-ups once. Resolves with those whose money is missing. Rejects if the server does not
   * answer.
   */
  claim(): Promise<readonly TopUp[]> {
    this.running ??= this.claimAll().finally(() => {
      this.running = undefined;
    });
    return this.running;
  }

  /**
   * Call this for an order that no response has named. Unless it was delivered before, it belongs to a claim whose response
   * was lost.
   */
  handleUnexpectedOrder({ orderId, pointType, pid }: PayOrder): void {
    const deliveredIds = PlayerManager.instance?.userResData.getOrderIdsByType(OrderType.Store);
    if (!deliveredIds?.includes(orderId)) topUps.removeFor(pointType, pid);
  }

  private async claimAll(): Promise<readonly TopUp[]> {
    const refused: TopUp[] = [];
    while (topUps.next(refused)) {
      // If the goods were sold, `handleUnexpectedOrder` removes the top-up during this request.
      if (this.mayBeSold) await SDKManager.Pay.orders.request();
      const next = topUps.next(refused);
      if (!next) break;
      this.mayBeSold = true;
      const order = await this.requestGoods(next);
      this.mayBeSold = false;
      if (!order) {
        refused.push(next);
        if (mustWait(next)) break;
        continue;
      }
      openPayments.confirm(next, order.orderId);
      topUps.remove(next.id);
      void SDKManager.Pay.orders.awaitOrder(order.orderId);
    }
    return refused;
  }

  /**
   * Resolves with undefined if the money is missing, or if the server refuses twice: it may only be busy, and the next
   * purchase would take the money for other goods. Rejects if the server does not answer.
   */
  private async requestGoods(topUp: TopUp, isRepeated = false): Promise<NsIapBuy | undefined> {
    const { point_type: pointType, pId: pid, rewards } = topUp;
    const payType = EnPayType.PAY_TYPE_WX_MIDAS;
    try {
      const response = await requestGrant(make(NcIapBuySchema, { pointType, pid, payType, afterPay: true, rewards }));
      const order = response.takeResponsePart(NsIapBuySchema);
      return order?.isSuccess ? order.content : undefined;
    } catch (error) {
      const { code } = PromiseError.from(error);
      if (code === UNKONWN_ERROR_CODE) throw error;
      const isLoginNew = await this.renewLogin(code);
      if (isRepeated) return undefined;
      if (!isLoginNew) await delayPromise(SECONDS_AFTER_REFUSAL);
      return this.requestGoods(topUp, true);
    }
  }
}
