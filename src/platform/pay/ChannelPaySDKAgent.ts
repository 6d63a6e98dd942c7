import type { Message } from '@bufbuild/protobuf';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { requestGrant, retryUntilAnswered } from '#net/askServer';
import type { NetworkResponse } from '#net/NetworkResponse';
import type { EnPayType, NsIapBuy } from '#schema/pb';
import { SDKAgent } from '../SDKAgent';
import { SDKManager } from '../SDKManager';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';
import { type PreOrder, requestPreOrder } from './requestPreOrder';

/** Seconds of play that the game stays covered while the channel says nothing. */
const PATIENCE = 20;

/**
 * Sells through the payment service of a channel: the game server makes the order, the channel has it paid, and the goods
 * come with the list of paid orders.
 */
export abstract class ChannelPaySDKAgent extends SDKAgent<PaySDKInfo> implements IPaySDKAgent {
  info: PaySDKInfo | undefined;
  paiedCall: IPaySDKAgent['paiedCall'];
  protected abstract readonly payType: EnPayType;

  /** Has an order paid; mostly `awaitPayment` around a call of the channel. */
  protected abstract charge(order: NsIapBuy, wish: PayOrderInfo): Promise<PayFailCode>;

  /** Always answers, for whoever sells keeps the button locked until then. */
  pay(wish: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    this.buy(wish)
      .catch((error: unknown) => {
        Logger.warn(`"${wish.pId}" was not paid.`, error);
        return PayFailCode.Cancel;
      })
      .then(callback);
  }

  /** Somebody takes the money. */
  get canPay(): boolean {
    return true;
  }

  setUserId(_uid: string): void {}

  protected onInit(info: PaySDKInfo): void {
    this.info = info;
  }

  protected onDestroy(): void {}

  protected async buy(wish: PayOrderInfo): Promise<PayFailCode> {
    const { order } = await this.requestOrder(wish);
    if (order?.isPaid) return this.awaitPayment(Promise.resolve(), order.orderId);
    return order ? this.charge(order, wish) : PayFailCode.NetworkError;
  }

  protected requestOrder(wish: PayOrderInfo): Promise<PreOrder> {
    return requestPreOrder(wish, this.payType);
  }

  /** Paid when `payment` resolves; then the goods are looked for, however late it is. */
  protected async awaitPayment(payment: Promise<unknown>, orderId?: string): Promise<PayFailCode> {
    const paid = payment.then(() => {
      void SDKManager.Pay.queryOrder(true, orderId);
      return PayFailCode.None;
    });
    return (await this.blockInputUntil(paid)) ?? PayFailCode.Elsewhere;
  }

  /**
   * Money was paid, and the server hears of it, however long the line is away. Nothing when it refuses the proof; then the
   * next start takes the purchase up.
   */
  protected reportPayment(proof: Message): Promise<NetworkResponse | undefined> {
    return retryUntilAnswered('The answer to a payment', () => requestGrant(proof));
  }

  /** Keeps fingers off while the channel has its say; one that never says anything gives the game back, too. */
  protected async blockInputUntil<Answer>(answer: Promise<Answer>): Promise<Answer | undefined> {
    const { Pay } = SDKManager;
    Pay.onPayLoad?.();
    try {
      return await Promise.race([answer, delayPromise(PATIENCE).then(() => undefined)]);
    } finally {
      Pay.onPayClose?.();
    }
  }
}
