import { createInstance } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { NetworkManager } from '#net/NetworkManager';
import { services } from '#net/ports';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { AntiAddictionFlow } from '../AntiAddictionFlow';
import { PlatformManager } from '../PlatformManager';
import { SDKAgent } from '../SDKAgent';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { OrderQuery, type PaidOrders } from './OrderQuery';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import { PayChannel, type PaySDKInfo } from './PaySDKInfo';

/** Starts purchases and requests the list of paid orders. `DeliveryController` delivers their goods. */
export class PaySDKManager {
  agent: IPaySDKAgent | undefined;
  /** True if the server allows purchases. */
  serverPayFlag = false;
  /** True if the server allows a free first purchase of energy. */
  hasFirstFree = false;
  onPayLoad: (() => void) | undefined;
  onPayClose: (() => void) | undefined;
  onPlayerStart: ((order: PayOrderInfo) => void) | undefined;
  onPlayerEnd: ((code: PayFailCode, order: PayOrderInfo) => void) | undefined;
  /** Called with each list of paid orders from the server, even an empty one. */
  queryOrderCall: ((orders: readonly pb.PayOrder[]) => void) | undefined;
  isInAdCall = false;
  /** Paid orders that the server has listed since the game was started, by their ids. */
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

  /** True if purchases are enabled. */
  get hasPay(): boolean {
    const { platform } = PlatformManager.instance;
    const isSold = platform?.isTestPay() || (this.serverPayFlag && this.agent?.canPay !== false);
    return Boolean(isSold && platform?.isPayEnabled());
  }

  /**
   * True while `pollUntilAnswered` still needs a list of paid orders. That list may contain an order that the game does
   * not know yet.
   */
  get mayHaveUnreportedOrders(): boolean {
    return this.query.hasOpenQuery;
  }

  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    const { agent } = this;
    const end = (code: PayFailCode): void => {
      this.onPlayerEnd?.(code, order);
      if (code === PayFailCode.Elsewhere) void this.query.awaitOrder();
      callback(code);
    };
    this.onPlayerStart?.(order);
    if (PlatformManager.instance.platform?.isTestPay()) end(PayFailCode.None);
    else if (!agent || agent.canPay === false) end(PayFailCode.ConfigError);
    else if (!agent.info?.antiAddiction) agent.pay(order, end);
    else {
      AntiAddictionFlow.checkPay(order.price).then(
        () => agent.pay(order, end),
        () => end(PayFailCode.AntiAddiction),
      );
    }
  }

  /**
   * Looks for paid orders. With `poll`, the player has just paid: shows a spinner, and continues for some minutes until
   * the list contains the order `orderId`, or a new order. `done` tells if the list contains an order.
   * May do nothing if another request is running. Use `requestOrders` or `pollOrders` if the caller needs the list.
   */
  async queryOrder(poll = false, orderId?: string, done?: (found: boolean) => void): Promise<void> {
    const orders = await (poll ? this.query.search(orderId) : this.query.check());
    if (orders) done?.(orders.length > 0);
  }

  /** Requests the list of paid orders without a spinner. Rejects if no list arrives. */
  requestOrders(): Promise<PaidOrders> {
    return this.query.request();
  }

  /**
   * Requests the list of paid orders up to four times with a spinner, until it contains an order. Rejects if no list
   * arrives.
   */
  pollOrders(orderId?: string): Promise<PaidOrders> {
    return this.query.poll(orderId);
  }

  /** Requests the list of paid orders without a spinner. Tries again if no list arrives. */
  pollUntilAnswered(): void {
    void this.query.requestUntilAnswered();
  }

  /** Tells the server that an order was delivered. Rejects if the request fails. */
  async finshBuy(
    pointType: pb.EnPayPointType,
    pid: string | number,
    orderId: string,
    done?: () => void,
  ): Promise<void> {
    // Sent for all channels, not only for WeChat.
    const payType = pb.EnPayType.PAY_TYPE_WX_MIDAS;
    const message = make(pb.NcIapFinishBuySchema, { pointType, pid, payType, orderId });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_FINISH_BUY, message);
    try {
      await SaveUserDataRequestQueue.appendRequest(request);
    } catch (error) {
      // Requests the orders again only if the server has not refused.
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
