import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { GameUtils } from '#framework/utils/GameUtils';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { SDKManager } from '../SDKManager';
import { ChannelPaySDKAgent } from './ChannelPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import { payments } from './payments';

/**
 * Sells for play money on web pages, which have no payment service. Only in test builds, and only if the game server
 * accepts play money.
 */
@registerClass('PayDefaultSDKAgent')
export class PayDefaultSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_NONE;

  override get canPay(): boolean {
    return GameUtils.isTest();
  }

  protected async charge({ orderId }: NsIapBuy, { title, details, price }: PayOrderInfo): Promise<PayFailCode> {
    const payWindow = Entry.getController('PayViewController');
    if (!payWindow) return PayFailCode.ConfigError;
    if (!(await payWindow.payWithPlayMoney(title ?? details, price))) return PayFailCode.Cancel;
    const { orders } = SDKManager.Pay;
    // A server that accepts play money takes this request as the payment.
    await orders.awaitOrder(orderId);
    if (payments.listedOrders().includes(orderId)) return PayFailCode.None;
    return orders.isRefreshing ? PayFailCode.Elsewhere : PayFailCode.Cancel;
  }
}
