import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { createInstance } from '#framework/registry';
import { NetworkManager } from '#net/NetworkManager';
import { services } from '#net/ports';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { AntiAddictionFlow } from '../AntiAddictionFlow';
import { PlatformManager } from '../PlatformManager';
import { SDKAgent } from '../SDKAgent';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { OrderQuery, type OrdersCallback } from './OrderQuery';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import { PayChannel, type PaySDKInfo } from './PaySDKInfo';

/**
 * The one place where purchases begin. It never grants anything: the server notes what was paid, the store delivers
 * what a query lists.
 */
export class PaySDKManager {
  agent: IPaySDKAgent | undefined;
  /** The server sells. */
  serverPayFlag = false;
  /** The first energy of the day costs nothing. */
  hasFirstFree = false;
  onPayLoad: (() => void) | undefined;
  onPayClose: (() => void) | undefined;
  onPlayerStart: ((order: PayOrderInfo) => void) | undefined;
  onPlayerEnd: ((code: PayFailCode, order: PayOrderInfo) => void) | undefined;
  /** The store's delivery; it gets every list of paid orders, also an empty one. */
  queryOrderCall: ((orders: readonly pb.PayOrder[]) => void) | undefined;
  isInAdCall = false;
  /** Paid orders that the server has told of in this run, by their ids. */
  readonly paidOrders = new Map<string, pb.PayOrder>();
  private readonly query = new OrderQuery(this);

  constructor() {
    services.purchases = this;
  }

  setup(info: PaySDKInfo | undefined): void {
    if (!info) return;
    const name = this.sdkAgentClazzNameForChannel(info.channel);
    Logger.info(`PaySDKManager: ${name}`);
    this.agent = createInstance<IPaySDKAgent>(name);
    if (!this.agent) return;
    if (this.agent instanceof SDKAgent) this.agent.init(info);
    this.agent.paiedCall = () => this.queryOrder(true);
  }

  /** Something can be bought at all; without it no paid offer is shown. */
  get hasPay(): boolean {
    const { platform } = PlatformManager.instance;
    const isSold = platform?.isTestPay() || (this.serverPayFlag && this.agent?.canPay !== false);
    return Boolean(isSold && platform?.isPayEnabled());
  }

  /** What was paid last may not have been told yet. */
  get mayHaveUnreportedOrders(): boolean {
    return this.query.hasOpenQuery;
  }

  /** `callback` tells how the payment step went, at most once; some roads never call it. */
  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    const { agent } = this;
    const end = (code: PayFailCode): void => {
      this.onPlayerEnd?.(code, order);
      if (code === PayFailCode.Elsewhere) this.query.expectLate();
      callback(code);
    };
    this.onPlayerStart?.(order);
    if (PlatformManager.instance.platform?.isTestPay()) end(PayFailCode.None);
    else if (!agent) end(PayFailCode.ConfigError);
    else if (!agent.info?.antiAddiction) agent.pay(order, end);
    else {
      AntiAddictionFlow.checkPay(order.price).then(
        () => agent.pay(order, end),
        () => end(PayFailCode.AntiAddiction),
      );
    }
  }

  /** Asks for paid orders, with `poll` several times until one is there. Never rejects; `done` may never be called. */
  queryOrder(poll = false, orderId?: string, done?: OrdersCallback): Promise<void> {
    return this.query.run(poll, orderId, done);
  }

  /** Something paid may still wait: asks, without a spinner, until the server has told. */
  pollUntilAnswered(): void {
    void this.query.pollUntilAnswered();
  }

  /** Closes a delivered order. Rejects when the server did not say so; the order then comes back with the next list. */
  async finshBuy(
    pointType: pb.EnPayPointType,
    pid: string | number,
    orderId: string,
    done?: () => void,
  ): Promise<void> {
    // The server takes this one type from every channel.
    const payType = pb.EnPayType.PAY_TYPE_WX_MIDAS;
    const message = make(pb.NcIapFinishBuySchema, { pointType, pid, payType, orderId });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_FINISH_BUY, message);
    try {
      await SaveUserDataRequestQueue.appendRequest(request);
    } catch (error) {
      // A refusal is an answer, and would be the same at once.
      if (request.response?.errorCode === undefined) this.pollUntilAnswered();
      throw error;
    }
    const finished = request.response?.takeResponsePart(pb.NsIapFinishBuySchema);
    if (finished?.isSuccess) {
      Logger.info('Finish buy', orderId);
      this.agent?.dispelOrder?.(finished.content.linkOrder);
    }
    const cards = request.response?.takeResponsePart(pb.NsStoreCardDataSchema);
    if (cards?.isSuccess) {
      Entry.getController('StoreHotSaleController')?.updateStoreCardDatas(cards.content);
    }
    done?.();
  }

  warmUp(): void {
    Logger.debug('PaySDKManager warmUp');
    this.agent?.warmUp?.();
  }

  setUserId(uid: string): void {
    this.agent?.setUserId(uid);
  }

  sdkAgentClazzNameForChannel(channel: PayChannel): string {
    return `Pay${PayChannel[channel]}SDKAgent`;
  }
}
