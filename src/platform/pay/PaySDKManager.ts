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
import { PaidOrders } from './PaidOrders';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import { PayChannel, type PaySDKInfo } from './PaySDKInfo';
import { payments } from './payments';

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
  readonly orders = new PaidOrders(this);

  constructor() {
    services.purchases = this;
  }

  setup(info: PaySDKInfo | undefined): void {
    if (!info) return;
    const name = this.sdkAgentClazzNameForChannel(info.channel);
    Logger.info(`PaySDKManager: ${name}`);
    this.agent = createInstance<IPaySDKAgent>(name);
    if (this.agent instanceof SDKAgent) this.agent.init(info);
  }

  /** True if purchases are enabled. */
  get hasPay(): boolean {
    const { platform } = PlatformManager.instance;
    const isSold = platform?.isTestPay() || (this.serverPayFlag && this.agent?.canPay !== false);
    return Boolean(isSold && platform?.isPayEnabled());
  }

  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    const { agent } = this;
    const end = (code: PayFailCode): void => {
      this.onPlayerEnd?.(code, order);
      if (code === PayFailCode.Elsewhere) void this.orders.awaitLateOrder();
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
      if (request.response?.errorCode === undefined) void this.orders.refresh();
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
    // The phone may have ended the game while the player was paying.
    if (payments.mayBePaid()) void this.orders.awaitLateOrder();
  }

  setUserId(uid: string): void {
    this.agent?.setUserId(uid);
  }

  sdkAgentClazzNameForChannel(channel: PayChannel): string {
    return `Pay${PayChannel[channel]}SDKAgent`;
  }
}
