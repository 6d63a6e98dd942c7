import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import type { EnPayType, NsIapBuy } from '#schema/pb';
import { SDKAgent } from '../SDKAgent';
import { SDKManager } from '../SDKManager';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';
import { preOrder } from './preOrder';

/** Seconds of play that the game stays covered while the channel says nothing. */
const PATIENCE = 30;

/**
 * Sells through the payment service of a channel: the game server makes the order, the channel has it paid, and the goods
 * come with the list of paid orders.
 */
export abstract class ChannelPaySDKAgent extends SDKAgent<PaySDKInfo> implements IPaySDKAgent {
  info: PaySDKInfo | undefined;
  paiedCall: IPaySDKAgent['paiedCall'];
  protected abstract readonly payType: EnPayType;

  /** Has an order paid; mostly `charged` around a call of the channel. */
  protected abstract charge(order: NsIapBuy, wish: PayOrderInfo): Promise<PayFailCode>;

  /** Always answers, for whoever sells keeps the button locked until then. */
  pay(wish: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    this.buy(wish)
      .catch((error: unknown) => {
        Logger.error(`"${wish.pId}" could not be sold.`, error);
        return PayFailCode.ConfigError;
      })
      .then(callback);
  }

  setUserId(_uid: string): void {}

  protected onInit(info: PaySDKInfo): void {
    this.info = info;
  }

  protected onDestroy(): void {}

  protected async buy(wish: PayOrderInfo): Promise<PayFailCode> {
    const { order } = await preOrder(wish, this.payType);
    return order ? this.charge(order, wish) : PayFailCode.NetworkError;
  }

  /** How a payment ends. A channel that never says so holds up nobody; goods paid late are looked for late. */
  protected async charged(payment: Promise<unknown>, orderId?: string): Promise<PayFailCode> {
    const { Pay } = SDKManager;
    const ended = payment.then(
      () => {
        void Pay.queryOrder(true, orderId);
        return PayFailCode.None;
      },
      (error: unknown) => {
        Logger.info('The channel took no money.', error);
        return PayFailCode.Cancel;
      },
    );
    Pay.onPayLoad?.();
    const code = await Promise.race([ended, delayPromise(PATIENCE).then(() => PayFailCode.Elsewhere)]);
    Pay.onPayClose?.();
    return code;
  }
}
