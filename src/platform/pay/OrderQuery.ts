import { delayPromise } from '#framework/GameUtils';
import { keepAsking } from '#framework/keepAsking';
import { Logger } from '#framework/Logger';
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

/** Told whether there are paid orders, and which; without the list the server has not answered. */
export type OrdersTold = (found: boolean, orders?: readonly pb.PayOrder[]) => void;

/** Asks the server for paid orders, one question at a time. The payment manager owns it. */
export class OrderQuery {
  private isChecking = false;
  /** Somebody may have paid, and the server has not told yet. */
  isOwed = false;
  /** A question that nobody waits for. */
  private aside: Promise<unknown> | undefined;

  constructor(private readonly pay: PaySDKManager) {}

  async run(poll: boolean, orderId?: string, done?: OrdersTold): Promise<void> {
    const loading = poll ? LoadingManager.instance?.showLoading() : undefined;
    try {
      if (poll) await this.aside;
      await this.check(poll, orderId, done);
    } finally {
      LoadingManager.instance?.hideLoading(loading);
    }
  }

  private async check(poll: boolean, orderId?: string, done?: OrdersTold): Promise<void> {
    if (this.isChecking || !this.isDue || (!poll && this.isSaveBusy)) return;
    this.isChecking = true;
    try {
      if (poll) {
        const orders = await this.poll(orderId);
        done?.(Boolean(orders?.length), orders);
        if (!orders) void this.askOn();
      } else await this.ask(false, orderId, done);
    } catch (error) {
      Logger.warn('Paid orders could not be asked for; the next trigger asks again.', error);
      // Who has just paid waits for no trigger.
      if (poll) void this.askOn();
    } finally {
      this.isChecking = false;
    }
  }

  /** Goes on asking, without a spinner, until a list comes: nobody shall have to touch anything for what he has paid. */
  async askOn(): Promise<void> {
    if (this.isOwed) return;
    this.isOwed = true;
    await keepAsking(
      'The list of paid orders',
      () => this.askAside(),
      () => this.isOwed && this.isDue,
    );
    this.isOwed = false;
  }

  private async askAside(): Promise<void> {
    if (this.isChecking || this.isSaveBusy) throw new Error('Another request is on its way.');
    this.isChecking = true;
    const asked = this.ask(false).finally(() => {
      this.isChecking = false;
    });
    this.aside = asked.catch(() => {});
    if (!(await asked)) throw new Error('The answer holds no list of orders.');
  }

  /** Test purchases know no orders. */
  private get isDue(): boolean {
    return (this.pay.hasPay || ServerConfigManager.isInReview) && !PlatformManager.instance.platform?.isTestPay();
  }

  /** It would be overtaken. */
  private get isSaveBusy(): boolean {
    return Boolean(services.save?.requesting || services.save?.instance?.isBusy);
  }

  private async poll(orderId: string | undefined): Promise<readonly pb.PayOrder[] | undefined> {
    const { step, limit } = this.pay.agent?.isNativeH5Pay() ? QUICK_PACE : PACE;
    let orders: readonly pb.PayOrder[] | undefined;
    for (let delay = 0; ; delay += step) {
      if (delay > 0) await delayPromise(delay);
      // Whoever has just paid is not forgotten because a save is on its way: the next try comes soon.
      if (!this.isSaveBusy) orders = await this.ask(true, orderId);
      if (orders?.length || delay > limit) return orders;
    }
  }

  private async ask(
    afterPay: boolean,
    orderId?: string,
    done?: OrdersTold,
  ): Promise<readonly pb.PayOrder[] | undefined> {
    const message = make(pb.NcIapSearchBillOrderSchema, { afterPay, orderId });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, message);
    await SaveUserDataRequestQueue.appendRequest(request);
    const part = request.response?.takeResponsePart(pb.NsIapSearchBillOrderSchema);
    const orders = part?.isSuccess ? [...part.content.orders] : undefined;
    done?.(Boolean(orders?.length), orders);
    // A question without an answer must not look like an empty list: the store would forget what it has delivered.
    if (!orders) return undefined;
    this.isOwed = false;
    for (const order of orders) this.pay.listed.set(order.orderId, order);
    this.pay.queryOrderCall?.(orders);
    return orders;
  }
}
