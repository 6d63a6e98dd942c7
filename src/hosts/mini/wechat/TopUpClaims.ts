import type { TopUpPayment } from '#data/parts/SaveNotes';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { PromiseError, UNKONWN_ERROR_CODE } from '#framework/async/PromiseError';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { requestGrant } from '#net/askServer';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnPayType, NcIapBuySchema, type NsIapBuy, NsIapBuySchema } from '#schema/pb';

/**
 * Number of refusals after which `repeat` ends. With the pauses between the requests, this takes about ten minutes.
 */
const MAX_REFUSALS = 25;

/**
 * Seconds after WeChat's confirmation in which the money should arrive. Until then, the game requests no other goods, and
 * the player can buy nothing else.
 */
const MAX_DELIVERY_SECONDS = 600;

/** How long the game waits for the money of a payment that WeChat has not confirmed, before it requests other goods. */
const MAX_UNCONFIRMED_SECONDS = 60;

const SECONDS_AFTER_REFUSAL = 1;

const secondsSince = ({ time }: TopUpPayment): number => TickManager.timestamp - time;
const isConfirmed = ({ state }: TopUpPayment): boolean => state === 'paid';

/** True if WeChat has confirmed the payment in the last minutes, so that its money may still be on its way. */
export const isMoneyDue = (topUp: TopUpPayment): boolean =>
  isConfirmed(topUp) && secondsSince(topUp) < MAX_DELIVERY_SECONDS;

/** Returns the last top-up that WeChat has confirmed, or else the last one. New credit probably belongs to it. */
export const latestOf = (list: readonly TopUpPayment[]): TopUpPayment | undefined =>
  list.findLast(isConfirmed) ?? list.at(-1);

/**
 * True if the money of this payment may still arrive. Until then, the game must not request the goods of other payments,
 * because the server would take the money for them.
 */
const mustWait = (topUp: TopUpPayment): boolean => isMoneyDue(topUp) || secondsSince(topUp) < MAX_UNCONFIRMED_SECONDS;

/** True if the player has probably not paid, and the server could take the money of a newer payment for these goods. */
function isHeldBack(topUp: TopUpPayment): boolean {
  if (isConfirmed(topUp) || secondsSince(topUp) < MAX_DELIVERY_SECONDS) return false;
  const newer = payments.topUps.slice(payments.topUps.findIndex(({ id }) => id === topUp.id) + 1);
  return newer.some((other) => isConfirmed(other) || secondsSince(other) < MAX_DELIVERY_SECONDS);
}

/**
 * Returns the top-up whose goods the game requests next. `refused` are those whose goods the server has just refused.
 *
 * The server only knows how much the player has paid. So if WeChat has confirmed none, the dearest goods come first:
 * their money must not pay for cheaper ones.
 */
function nextTopUp(refused: readonly TopUpPayment[]): TopUpPayment | undefined {
  const left = payments.topUps.filter((topUp) => !refused.some(({ id }) => id === topUp.id) && !isHeldBack(topUp));
  const highest = Math.max(...left.map(({ topUp }) => topUp.coins));
  return left.findLast(isConfirmed) ?? left.findLast(({ topUp }) => topUp.coins === highest);
}

/** Requests the goods of top-ups from the game server, which sells them when the money has arrived. */
export class TopUpClaims {
  private running: Promise<readonly TopUpPayment[]> | undefined;
  /** True if the server may have sold the goods of a top-up without the game knowing it. */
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
   * Claims the goods of all top-ups once. Resolves with those whose money is missing. Rejects if the server is busy
   * or does not answer.
   */
  claim(): Promise<readonly TopUpPayment[]> {
    this.running ??= this.claimAll().finally(() => {
      this.running = undefined;
    });
    return this.running;
  }

  private async claimAll(): Promise<readonly TopUpPayment[]> {
    const refused: TopUpPayment[] = [];
    while (nextTopUp(refused)) {
      // If the goods were sold, their order belongs to the top-up after this request.
      if (this.mayBeSold) await SDKManager.Pay.orders.request();
      const next = nextTopUp(refused);
      if (!next) break;
      this.mayBeSold = true;
      const order = await this.requestGoods(next);
      this.mayBeSold = false;
      if (!order) {
        refused.push(next);
        if (mustWait(next)) break;
        continue;
      }
      payments.setOrder(next.id, order.orderId);
      void SDKManager.Pay.orders.awaitOrder(order.orderId);
    }
    return refused;
  }

  /**
   * Resolves with undefined if the money is missing, or if the server refuses twice. Rejects if the server is busy or does
   * not answer: the next purchase could take the money for other goods.
   */
  private async requestGoods(topUp: TopUpPayment, isRepeated = false): Promise<NsIapBuy | undefined> {
    const { pointType, pid } = topUp;
    const { rewards } = topUp.topUp;
    const payType = EnPayType.PAY_TYPE_WX_MIDAS;
    try {
      const response = await requestGrant(make(NcIapBuySchema, { pointType, pid, payType, afterPay: true, rewards }));
      const order = response.takeResponsePart(NsIapBuySchema);
      return order?.isSuccess ? order.content : undefined;
    } catch (error) {
      const { code } = PromiseError.from(error);
      if (code === UNKONWN_ERROR_CODE) throw error;
      const isLoginNew = await this.renewLogin(code);
      if (isRepeated && code === EnErrorCode.CODE_NET_BUSY) throw error;
      if (isRepeated) return undefined;
      if (!isLoginNew) await delayPromise(SECONDS_AFTER_REFUSAL);
      return this.requestGoods(topUp, true);
    }
  }
}
