import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { NetworkManager } from '#net/NetworkManager';
import { PlatformManager } from '#platform/PlatformManager';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { onAppEvent } from '../app';
import { DnNative, type DnOrder } from '../bridges/DnNative';

const PAID = 1;
const CANCELLED = 2;

/** Sells through the DN store. The store has its own list of orders, and must be told which of them were delivered. */
@registerClass('PayDnSDKAgent')
export class PayDnSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = pb.EnPayType.PAY_TYPE_ENERGY;

  dispelOrder(linkOrder: string): void {
    DnNative.dispelOrder(linkOrder);
  }

  checkDispelOrder(): void {
    DnNative.setInventoryCallBack((orderIds) => {
      if (orderIds.length) void this.reportDeliveredOrders(orderIds);
    });
  }

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    onAppEvent('dnBackGame', () => PlatformManager.instance.platform?.exitGame());
  }

  protected async charge(order: pb.NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode> {
    const payment = DnNative.pay(this.dnOrder(order, purchase)).then((status) => {
      // Asks the game server for paid orders after each answer of the store. Even after a late or negative answer, the
      // order may have been paid.
      if (status === PAID) payments.confirm(order.orderId);
      else payments.doubt(order.orderId);
      void SDKManager.Pay.orders.awaitOrder(order.orderId);
      return status;
    });
    const status = await this.blockInputUntil(payment);
    if (status === undefined) return PayFailCode.Elsewhere;
    if (status === PAID) return PayFailCode.None;
    return status === CANCELLED ? PayFailCode.Cancel : PayFailCode.ConfigError;
  }

  private dnOrder({ pid, amount, pointType, orderId }: pb.NsIapBuy, purchase: PayOrderInfo): DnOrder {
    return {
      id: Number.parseInt(pid, 10) || 0,
      price: amount,
      payDesc: purchase.details,
      payCode: pid,
      giftId: pid,
      giftType: String(pointType),
      giftNum: 1,
      giftPrice: String(amount),
      levelId: String(purchase.level),
      custom: [this.info?.appId, DnNative.getLoginType(), orderId].join('|'),
      userId: purchase.userId,
    };
  }

  /** Asks the game server which of these orders were delivered, and reports those to the store. */
  private async reportDeliveredOrders(orderIds: readonly string[]): Promise<void> {
    const message = make(pb.NcEnergyOrderSchema, { orderIds: [...orderIds] });
    const request = NetworkManager.session.POST(pb.EnMid.MID_NC_ENERGY_ORDER, message);
    try {
      await request.sendAsync();
    } catch (error) {
      Logger.warn('The orders of the store stay open until the next start.', error);
    }
    const delivered = request.response?.takeResponsePart(pb.NsEnergyOrderSchema);
    if (delivered?.isSuccess) for (const orderId of delivered.content.orderIds) this.dispelOrder(orderId);
  }
}
