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
import { payments } from './payments';

/** Seconds before each request after a payment, while a spinner is visible. */
const RETRY_SECONDS = [0, 1, 2, 3];
/** The same if the player has paid on a web page. */
const WEB_PAGE_RETRY_SECONDS = [0, 0.25, 0.5, 0.75, 1];

/** Seconds before each later request. Stores can report a payment minutes late. */
const LATE_RETRY_SECONDS = [10, 10, 20, 40, 80, 160];

/** Seconds for which the spinner stays after a failed request. */
const FAILURE_PAUSE_SECONDS = 1;

/** Requests the list of paid orders from the server. The list contains all paid orders that are not closed. */
export class PaidOrders {
  private runningRequests = 0;
  private refreshing: Promise<unknown> | undefined;

  constructor(private readonly pay: PaySDKManager) {}

  /** True while `refresh` has not received a list. That list may contain an order that the game does not know yet. */
  get isRefreshing(): boolean {
    return this.refreshing !== undefined;
  }

  /** Requests the list once, because there may be paid orders. Does nothing while the game is busy. */
  async check(): Promise<void> {
    const isSaveBusy = services.save?.requesting || services.save?.instance?.isBusy;
    if (!this.canRequest || this.runningRequests || isSaveBusy) return;
    await this.request().catch(logFailure);
  }

  /**
   * Call this after a payment. Shows a spinner until the order is listed, for some seconds at most. Then continues like
   * `awaitLateOrder`. Without `orderId`, any new order hides the spinner.
   */
  async awaitOrder(orderId?: string): Promise<void> {
    if (!this.canRequest) return;
    const knownIds = payments.listedOrders();
    const isListed = () => payments.listedOrders().some((id) => (orderId ? id === orderId : !knownIds.includes(id)));
    const pauses = this.pay.agent?.isNativeH5Pay() ? WEB_PAGE_RETRY_SECONDS : RETRY_SECONDS;
    const loading = LoadingManager.instance?.showLoading();
    try {
      await requestUntil(isListed, () => this.request(true, orderId), pauses);
    } catch (error) {
      logFailure(error);
      void this.refresh();
      // While the connection is closed, requests fail at once. The spinner then shows the player that the game has tried.
      await delayPromise(FAILURE_PAUSE_SECONDS);
    } finally {
      LoadingManager.instance?.hideLoading(loading);
    }
    void this.awaitLateOrder(orderId);
  }

  /**
   * Requests the list several times in the next five minutes, because the player may have paid. Stops when the order is
   * listed. Without `orderId`, sends all requests.
   */
  async awaitLateOrder(orderId?: string): Promise<void> {
    for (const delay of LATE_RETRY_SECONDS) {
      await delayPromise(delay);
      if (orderId && payments.listedOrders().includes(orderId)) return;
      await this.refresh();
    }
  }

  /**
   * Requests the list once, and then returns the result of `isPaid`. If the player pays with credit, requests the list
   * several times, because the server can list such an order some seconds late. If `mayBePaid` is false, the game knows of
   * no payment, so one list is enough.
   */
  findPaid(isPaid: () => boolean, mayBePaid = true): Promise<boolean> {
    const isLate = mayBePaid && this.pay.agent?.usesCredit;
    return requestUntil(isPaid, () => this.request(), isLate ? RETRY_SECONDS : [0]);
  }

  /** Requests the list until it arrives. */
  async refresh(): Promise<void> {
    const load = () => this.request();
    this.refreshing ??= retryUntilLoaded('The list of paid orders', load, () => this.canRequest).finally(() => {
      this.refreshing = undefined;
    });
    await this.refreshing;
  }

  /**
   * Requests the list once. Rejects if it does not arrive. With `afterPay`, the player has just paid the order
   * `orderId`, or an order with an unknown id.
   */
  async request(afterPay = false, orderId?: string): Promise<void> {
    if (!this.canRequest) throw new Error('The list of paid orders cannot be requested now.');
    if (services.save?.requesting) throw new Error('Another request may change the save.');
    const message = make(pb.NcIapSearchBillOrderSchema, { afterPay, orderId });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, message);
    this.runningRequests++;
    await SaveUserDataRequestQueue.appendRequest(request).finally(() => this.runningRequests--);
    const part = request.response?.takeResponsePart(pb.NsIapSearchBillOrderSchema);
    // A missing list is not an empty one, because an empty list deletes the stored ids of delivered orders.
    if (!part?.isSuccess) throw new Error('The response contains no list of paid orders.');
    const orders = [...part.content.orders];
    for (const order of orders) payments.list(order);
    this.pay.queryOrderCall?.(orders);
  }

  /** True if the list can be requested. Test purchases create no orders. */
  private get canRequest(): boolean {
    if (services.save?.instance?.isSavingStopped || PlatformManager.instance.platform?.isTestPay()) return false;
    return this.pay.hasPay || ServerConfigManager.isInReview;
  }
}

/** Requests a list after each of these pauses, until `isDone` returns true. Returns false if it never does. */
async function requestUntil(
  isDone: () => boolean,
  request: () => Promise<void>,
  pauses: readonly number[],
): Promise<boolean> {
  for (const seconds of pauses) {
    if (seconds > 0) await delayPromise(seconds);
    await request();
    if (isDone()) return true;
  }
  return false;
}

function logFailure(error: unknown): void {
  Logger.warn('The list of paid orders could not be requested.', error);
}
