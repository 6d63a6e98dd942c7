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
const LATE_RETRY_SECONDS = [10, 10, 20, 40, 80, 160];

/** Seconds for which the spinner stays after a failed request. */
const FAILURE_PAUSE_SECONDS = 1;

export type PaidOrders = readonly pb.PayOrder[];

/** Requests the list of paid orders from the server. */
export class OrderQuery {
  private runningRequests = 0;
  /** Number of calls of `requestUntilAnswered`. `answeredCount` is the number of those calls that are done. */
  private requestedCount = 0;
  private answeredCount = 0;
  private isRetrying = false;
  private isSearching = false;
  /** Minimum size of `pay.paidOrders` when all expected orders with an unknown id are listed. */
  private expectedOrderCount = 0;

  constructor(private readonly pay: PaySDKManager) {}

  /** True while `requestUntilAnswered` needs a list of paid orders. */
  get hasOpenQuery(): boolean {
    return this.answeredCount < this.requestedCount;
  }

  /**
   * Requests the list once, unless another request is running. Resolves with undefined if there is no list.
   */
  async check(): Promise<PaidOrders | undefined> {
    const isSaveBusy = services.save?.requesting || services.save?.instance?.isBusy;
    if (!this.canRequest || this.runningRequests || isSaveBusy) return undefined;
    return this.request().catch(logFailure);
  }

  /**
   * Looks for the order of a payment, first with a spinner. Only one spinner is shown for several payments. Resolves with
   * undefined if there is no list yet.
   */
  async search(orderId?: string): Promise<PaidOrders | undefined> {
    if (!this.canRequest) return undefined;
    void this.awaitOrder(orderId);
    if (this.isSearching) {
      this.requestedCount++;
      return undefined;
    }
    this.isSearching = true;
    const orders = await this.poll(orderId).catch(logFailure);
    this.isSearching = false;
    // Another payment may have ended while the game waited for the list.
    if (this.hasOpenQuery) void this.requestUntilAnswered();
    return orders;
  }

  /** Requests the list once. Rejects if no list arrives. */
  async request(): Promise<PaidOrders> {
    return listIn(await this.send(false));
  }

  /**
   * Requests the list up to four times with a spinner, until it contains an order. If no list arrives, rejects and
   * continues without a spinner.
   */
  async poll(orderId?: string): Promise<PaidOrders> {
    const { step, limit } = this.pay.agent?.isNativeH5Pay() ? SHORT_RETRY_DELAYS : RETRY_DELAYS;
    const loading = LoadingManager.instance?.showLoading();
    try {
      for (let delay = 0; ; delay += step) {
        if (delay > 0) await delayPromise(delay);
        const orders = await this.send(true, orderId);
        if (orders?.length || delay > limit) return listIn(orders);
      }
    } catch (error) {
      void this.requestUntilAnswered();
      // While the connection is closed, requests fail at once. The spinner then shows the player that the game has tried.
      await delayPromise(FAILURE_PAUSE_SECONDS);
      throw error;
    } finally {
      LoadingManager.instance?.hideLoading(loading);
    }
  }

  /**
   * Requests the list several times without a spinner, until it contains the order. Without `orderId`, only orders that
   * are listed after this call count.
   */
  async awaitOrder(orderId?: string): Promise<void> {
    const isListed = this.expectOrder(orderId);
    for (const delay of LATE_RETRY_SECONDS) {
      await delayPromise(delay);
      if (isListed()) return;
      await this.requestUntilAnswered();
    }
  }

  /** Requests the list without a spinner. Tries again until it arrives. */
  async requestUntilAnswered(): Promise<void> {
    this.requestedCount++;
    if (this.isRetrying) return;
    this.isRetrying = true;
    const isWanted = () => this.hasOpenQuery && this.canRequest;
    while (isWanted()) await retryUntilLoaded('The list of paid orders', () => this.request(), isWanted);
    this.isRetrying = false;
    this.answeredCount = this.requestedCount;
  }

  /** True if the list of paid orders can be requested. Test purchases create no orders. */
  private get canRequest(): boolean {
    if (services.save?.instance?.isSavingStopped || PlatformManager.instance.platform?.isTestPay()) return false;
    return this.pay.hasPay || ServerConfigManager.isInReview;
  }

  private expectOrder(orderId?: string): () => boolean {
    const { paidOrders } = this.pay;
    if (orderId) return () => paidOrders.has(orderId);
    this.expectedOrderCount = Math.max(this.expectedOrderCount, paidOrders.size) + 1;
    const count = this.expectedOrderCount;
    return () => paidOrders.size >= count;
  }

  /** Resolves with undefined if the response contains no list. */
  private async send(afterPay: boolean, orderId?: string): Promise<PaidOrders | undefined> {
    if (!this.canRequest) throw new Error('The list of paid orders cannot be requested now.');
    if (services.save?.requesting) throw new Error('Another request may change the save.');
    const { requestedCount: countAtStart } = this;
    const message = make(pb.NcIapSearchBillOrderSchema, { afterPay, orderId });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, message);
    this.runningRequests++;
    await SaveUserDataRequestQueue.appendRequest(request).finally(() => this.runningRequests--);
    const part = request.response?.takeResponsePart(pb.NsIapSearchBillOrderSchema);
    // A missing list is not passed on as an empty one, because an empty list deletes the stored ids of delivered
    // orders.
    if (!part?.isSuccess) return undefined;
    const orders = [...part.content.orders];
    this.answeredCount = Math.max(this.answeredCount, countAtStart);
    for (const order of orders) {
      const isNew = !this.pay.paidOrders.has(order.orderId);
      this.pay.paidOrders.set(order.orderId, order);
      if (isNew && !unlistedPurchases.markListed(order)) this.pay.agent?.onUnexpectedOrder?.(order);
    }
    this.pay.queryOrderCall?.(orders);
    return orders;
  }
}

function listIn(orders: PaidOrders | undefined): PaidOrders {
  if (!orders) throw new Error('The response contains no list of paid orders.');
  return orders;
}

function logFailure(error: unknown): undefined {
  Logger.warn('The list of paid orders could not be requested.', error);
}
