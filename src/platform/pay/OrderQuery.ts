import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { retryUntilLoaded } from '#framework/retryUntilLoaded';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { services } from '#net/ports';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { ServerConfigManager } from '#net/ServerConfigManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { PlatformManager } from '../PlatformManager';
import type { PaySDKManager } from './PaySDKManager';

/** Seconds by which each wait grows, and the longest one. */
const PACE = { step: 1, limit: 2 };
const QUICK_PACE = { step: 0.25, limit: 0.75 };

/** Seconds before each further question for an order that is not listed yet: stores may report a payment minutes late. */
const LATE_DELAYS = [5, 10, 20, 40, 80, 160];

/** Told whether there are paid orders, and which; without the list the server has not answered. */
export type OrdersCallback = (found: boolean, orders?: readonly pb.PayOrder[]) => void;

/** Asks the server for paid orders, one question at a time. The payment manager owns it. */
export class OrderQuery {
  private isChecking = false;
  /** How often a list was wanted, and how many of these wishes the server has answered. */
  private wanted = 0;
  private answered = 0;
  private isAskingOn = false;
  /** How many orders will be listed when all payments of this run have been reported. */
  private expected = 0;
  /** A question that nobody waits for. */
  private aside: Promise<unknown> | undefined;

  constructor(private readonly pay: PaySDKManager) {}

  /** Somebody may have paid, and the server has not told yet. */
  get hasOpenQuery(): boolean {
    return this.answered < this.wanted;
  }

  async run(poll: boolean, orderId?: string, done?: OrdersCallback): Promise<void> {
    if (!poll) {
      await this.check(poll, orderId, done);
      return;
    }
    const isListed = this.expectOrder(orderId);
    const loading = LoadingManager.instance?.showLoading();
    try {
      await this.aside;
      await this.check(poll, orderId, done);
    } finally {
      LoadingManager.instance?.hideLoading(loading);
    }
    void this.askLater(isListed);
  }

  /** Asks several times without a spinner, because the game may not hear when the player has paid. */
  expectLate(): void {
    void this.askLater(this.expectOrder());
  }

  /** Call it before the order can be listed. The result tells whether it has been listed since. */
  private expectOrder(orderId?: string): () => boolean {
    const { paidOrders } = this.pay;
    if (orderId) return () => paidOrders.has(orderId);
    this.expected = Math.max(this.expected, paidOrders.size) + 1;
    const count = this.expected;
    return () => paidOrders.size >= count;
  }

  private async askLater(isListed: () => boolean): Promise<void> {
    for (const delay of LATE_DELAYS) {
      if (isListed()) return;
      await delayPromise(delay);
      if (!isListed()) await this.pollUntilAnswered();
    }
  }

  private async check(poll: boolean, orderId?: string, done?: OrdersCallback): Promise<void> {
    if (!this.isDue || (!poll && this.isBusy)) return;
    try {
      if (!poll) await this.askAside(orderId, done);
      // What is being answered may be older than this payment.
      else if (this.isChecking) void this.pollUntilAnswered();
      else if (!(await this.alone(() => this.poll(orderId, done)))) void this.pollUntilAnswered();
    } catch (error) {
      Logger.warn('Paid orders could not be asked for; the next trigger asks again.', error);
      // Who has just paid waits for no trigger.
      if (poll) void this.pollUntilAnswered();
    }
  }

  /** Goes on asking, without a spinner, until a list comes: nobody shall have to touch anything for what he has paid. */
  async pollUntilAnswered(): Promise<void> {
    this.wanted++;
    if (this.isAskingOn) return;
    this.isAskingOn = true;
    const isWanted = () => this.hasOpenQuery && this.isDue && !services.save?.instance?.isSilent;
    const ask = async () => {
      if (this.isBusy) throw new Error('Another request is on its way.');
      if (!(await this.askAside())) throw new Error('The answer holds no list of orders.');
    };
    while (isWanted()) await retryUntilLoaded('The list of paid orders', ask, isWanted);
    this.isAskingOn = false;
    this.answered = this.wanted;
  }

  private askAside(orderId?: string, done?: OrdersCallback): Promise<readonly pb.PayOrder[] | undefined> {
    const asked = this.alone(() => this.ask(false, orderId, done));
    this.aside = asked.catch(() => {});
    return asked;
  }

  private async alone<T>(ask: () => Promise<T>): Promise<T> {
    this.isChecking = true;
    try {
      return await ask();
    } finally {
      this.isChecking = false;
    }
  }

  private get isBusy(): boolean {
    return this.isChecking || this.isSaveBusy;
  }

  /** Test purchases know no orders. */
  private get isDue(): boolean {
    return (this.pay.hasPay || ServerConfigManager.isInReview) && !PlatformManager.instance.platform?.isTestPay();
  }

  /** It would be overtaken. */
  private get isSaveBusy(): boolean {
    return Boolean(services.save?.requesting || services.save?.instance?.isBusy);
  }

  private async poll(orderId?: string, done?: OrdersCallback): Promise<readonly pb.PayOrder[] | undefined> {
    const { step, limit } = this.pay.agent?.isNativeH5Pay() ? QUICK_PACE : PACE;
    let orders: readonly pb.PayOrder[] | undefined;
    for (let delay = 0; ; delay += step) {
      if (delay > 0) await delayPromise(delay);
      // Whoever has just paid is not forgotten because a save is on its way: the next try comes soon.
      if (!this.isSaveBusy) orders = await this.ask(true, orderId);
      if (!orders?.length && delay <= limit) continue;
      done?.(Boolean(orders?.length), orders);
      return orders;
    }
  }

  private async ask(
    afterPay: boolean,
    orderId?: string,
    done?: OrdersCallback,
  ): Promise<readonly pb.PayOrder[] | undefined> {
    const { wanted } = this;
    const message = make(pb.NcIapSearchBillOrderSchema, { afterPay, orderId });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, message);
    await SaveUserDataRequestQueue.appendRequest(request);
    const part = request.response?.takeResponsePart(pb.NsIapSearchBillOrderSchema);
    const orders = part?.isSuccess ? [...part.content.orders] : undefined;
    done?.(Boolean(orders?.length), orders);
    // A question without an answer must not look like an empty list: the store would forget what it has delivered.
    if (!orders) return undefined;
    this.answered = Math.max(this.answered, wanted);
    for (const order of orders) this.pay.paidOrders.set(order.orderId, order);
    this.pay.queryOrderCall?.(orders);
    return orders;
  }
}
