import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { services } from '#net/ports';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { ServerConfigManager } from '#net/ServerConfigManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { PlatformManager } from '../PlatformManager';
import type { PaySDKManager } from './PaySDKManager';
import { unlistedPurchases } from './unlistedPurchases';

/**
 * Seconds before each retry: 1, 2 and 3. Each delay is `step` longer than the previous one. The first delay above
 * `limit` is the last.
 */
const RETRY_DELAYS = { step: 1, limit: 2 };
const SHORT_RETRY_DELAYS = { step: 0.25, limit: 0.75 };

/**
 * Seconds before each new request while an expected order is missing in the list. Stores can report a payment minutes
 * late.
 */
const LATE_RETRY_SECONDS = [5, 10, 20, 40, 80, 160];

/** Seconds for which the spinner stays after a failed request. */
const FAILURE_PAUSE_SECONDS = 1;

/**
 * Called with the list of paid orders. `found` is false if the list is empty or missing. `orders` is undefined if the
 * server has sent no list.
 */
export type OrdersCallback = (found: boolean, orders?: readonly pb.PayOrder[]) => void;

/** Requests the list of paid orders from the server, one request at a time. */
export class OrderQuery {
  private isChecking = false;
  /** Number of calls of `pollUntilAnswered`. `answeredCount` is the number of those calls that are done. */
  private requestedCount = 0;
  private answeredCount = 0;
  private isPolling = false;
  /** Minimum size of `pay.paidOrders` when all expected orders with an unknown id are listed. */
  private expectedOrderCount = 0;
  /** The last request without a spinner. */
  private backgroundRequest: Promise<unknown> | undefined;

  constructor(private readonly pay: PaySDKManager) {}

  /** True while `pollUntilAnswered` needs a list of paid orders. */
  get hasOpenQuery(): boolean {
    return this.answeredCount < this.requestedCount;
  }

  async run(poll: boolean, orderId?: string, done?: OrdersCallback): Promise<void> {
    if (!poll) {
      if (this.canRequest && !this.isBusy) await this.requestInBackground(orderId, done).catch(logFailure);
      return;
    }
    const isListed = this.expectOrder(orderId);
    const loading = LoadingManager.instance?.showLoading();
    try {
      await this.backgroundRequest;
      // A running poll may have started before this payment, so another request follows.
      const canPoll = this.canRequest && !this.isChecking;
      const orders = canPoll ? await this.runExclusively(() => this.poll(orderId, done)) : undefined;
      if (!orders) void this.pollUntilAnswered();
    } catch (error) {
      logFailure(error);
      void this.pollUntilAnswered();
      // While the connection is closed, requests fail at once. The spinner then shows the player that the game has tried.
      await delayPromise(FAILURE_PAUSE_SECONDS);
    } finally {
      LoadingManager.instance?.hideLoading(loading);
    }
    void this.requestRepeatedly(isListed);
  }

  /** Requests the orders several times without a spinner, because the game may not learn when the player has paid. */
  requestLateOrders(): void {
    void this.requestRepeatedly(this.expectOrder());
  }

  /**
   * Returns a function that tells whether the order was listed. Without `orderId`, only orders that are listed after
   * this call count.
   */
  private expectOrder(orderId?: string): () => boolean {
    const { paidOrders } = this.pay;
    if (orderId) return () => paidOrders.has(orderId);
    this.expectedOrderCount = Math.max(this.expectedOrderCount, paidOrders.size) + 1;
    const count = this.expectedOrderCount;
    return () => paidOrders.size >= count;
  }

  private async requestRepeatedly(isListed: () => boolean): Promise<void> {
    for (const delay of LATE_RETRY_SECONDS) {
      if (isListed()) return;
      await delayPromise(delay);
      if (!isListed()) await this.pollUntilAnswered();
    }
  }

  /** Requests the list of paid orders without a spinner. Tries again if no list arrives. */
  async pollUntilAnswered(): Promise<void> {
    this.requestedCount++;
    if (this.isPolling) return;
    this.isPolling = true;
    const isWanted = () => this.hasOpenQuery && this.canRequest;
    const request = async () => {
      if (this.isBusy) throw new Error('Another request is on its way.');
      if (!(await this.requestInBackground())) throw new Error('The answer holds no list of orders.');
    };
    while (isWanted()) await retryUntilLoaded('The list of paid orders', request, isWanted);
    this.isPolling = false;
    this.answeredCount = this.requestedCount;
  }

  private requestInBackground(orderId?: string, done?: OrdersCallback): Promise<readonly pb.PayOrder[] | undefined> {
    const response = this.runExclusively(() => this.requestOrders(false, orderId, done));
    this.backgroundRequest = response.catch(() => {});
    return response;
  }

  private async runExclusively<T>(request: () => Promise<T>): Promise<T> {
    this.isChecking = true;
    try {
      return await request();
    } finally {
      this.isChecking = false;
    }
  }

  private get isBusy(): boolean {
    return this.isChecking || this.isSaveBusy;
  }

  /** True if the list of paid orders can be requested. Test purchases create no orders. */
  private get canRequest(): boolean {
    if (services.save?.instance?.isSavingStopped || PlatformManager.instance.platform?.isTestPay()) return false;
    return this.pay.hasPay || ServerConfigManager.isInReview;
  }

  /** True while another request uses or changes the save. */
  private get isSaveBusy(): boolean {
    return Boolean(services.save?.requesting || services.save?.instance?.isBusy);
  }

  private async poll(orderId?: string, done?: OrdersCallback): Promise<readonly pb.PayOrder[] | undefined> {
    const { step, limit } = this.pay.agent?.isNativeH5Pay() ? SHORT_RETRY_DELAYS : RETRY_DELAYS;
    let orders: readonly pb.PayOrder[] | undefined;
    for (let delay = 0; ; delay += step) {
      if (delay > 0) await delayPromise(delay);
      if (!this.isSaveBusy) orders = await this.requestOrders(true, orderId);
      if (!orders?.length && delay <= limit) continue;
      done?.(Boolean(orders?.length), orders);
      return orders;
    }
  }

  private async requestOrders(
    afterPay: boolean,
    orderId?: string,
    done?: OrdersCallback,
  ): Promise<readonly pb.PayOrder[] | undefined> {
    const { requestedCount: countAtStart } = this;
    const message = make(pb.NcIapSearchBillOrderSchema, { afterPay, orderId });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, message);
    await SaveUserDataRequestQueue.appendRequest(request);
    const part = request.response?.takeResponsePart(pb.NsIapSearchBillOrderSchema);
    const orders = part?.isSuccess ? [...part.content.orders] : undefined;
    done?.(Boolean(orders?.length), orders);
    // A missing list is not passed on as an empty one, because an empty list deletes the stored ids of delivered
    // orders.
    if (!orders) return undefined;
    this.answeredCount = Math.max(this.answeredCount, countAtStart);
    for (const order of orders) {
      if (!this.pay.paidOrders.has(order.orderId)) unlistedPurchases.markListed(order);
      this.pay.paidOrders.set(order.orderId, order);
    }
    this.pay.queryOrderCall?.(orders);
    return orders;
  }
}

function logFailure(error: unknown): void {
  Logger.warn('The list of paid orders could not be requested.', error);
}
