import type { Message } from '@bufbuild/protobuf';
import { PromiseError } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { requestGrant, retryUntilAnswered } from '#net/askServer';
import type { NetworkResponse } from '#net/NetworkResponse';
import { EnErrorCode } from '#schema/apiMsg';
import type { EnPayType, NsIapBuy } from '#schema/pb';
import { SDKAgent } from '../SDKAgent';
import { SDKManager } from '../SDKManager';
import type { IPaySDKAgent } from './IPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';
import { payments } from './payments';
import { type PreOrder, requestPreOrder } from './requestPreOrder';

/** Seconds of game time after which the spinner disappears if the channel has not answered. */
const RESPONSE_TIMEOUT_SECONDS = 20;

/** Base class for payments through a channel. The game server creates the order, and the channel takes the money. */
export abstract class ChannelPaySDKAgent extends SDKAgent<PaySDKInfo> implements IPaySDKAgent {
  info: PaySDKInfo | undefined;
  protected abstract readonly payType: EnPayType;

  /** Lets the player pay an order. */
  protected abstract charge(order: NsIapBuy, purchase: PayOrderInfo): Promise<PayFailCode>;

  /** Calls `callback` even if the payment fails. */
  pay(purchase: PayOrderInfo, callback: (code: PayFailCode) => void): void {
    this.buy(purchase)
      .catch((error: unknown) => {
        Logger.warn(`"${purchase.pId}" was not paid.`, error);
        return PayFailCode.Cancel;
      })
      .then(callback);
  }

  get canPay(): boolean {
    return true;
  }

  setUserId(_uid: string): void {}

  protected onInit(info: PaySDKInfo): void {
    this.info = info;
  }

  protected onDestroy(): void {}

  protected async buy(purchase: PayOrderInfo): Promise<PayFailCode> {
    const { order } = await this.requestOrder(purchase);
    if (!order) return PayFailCode.NetworkError;
    payments.start(purchase, order.orderId);
    let code = PayFailCode.Cancel;
    try {
      code = await this.charge(order, purchase);
    } finally {
      if (code !== PayFailCode.None && code !== PayFailCode.Elsewhere) payments.doubt(order.orderId);
    }
    return code;
  }

  protected requestOrder(purchase: PayOrderInfo): Promise<PreOrder> {
    return requestPreOrder(purchase, this.payType);
  }

  /**
   * Waits for `payment`, then requests the list of paid orders. Returns `Elsewhere` if `payment` takes too long. The
   * list is then requested later, when `payment` resolves. `payment` resolves with the id of the paid order, which can be
   * an earlier one that the store has continued, and with false if the game server has refused the payment.
   */
  protected async awaitPayment(payment: Promise<string | false>, orderId: string): Promise<PayFailCode> {
    const result = payment.then((paidId) => {
      if (paidId !== orderId) payments.doubt(orderId);
      if (paidId) payments.confirm(paidId);
      void SDKManager.Pay.orders.awaitOrder(paidId || orderId);
      return PayFailCode.None;
    });
    // This can happen after the timeout.
    result.catch(() => payments.doubt(orderId));
    return (await this.blockInputUntil(result)) ?? PayFailCode.Elsewhere;
  }

  /**
   * Sends the result of a payment to the server, such as a receipt, and tries again until the server responds. Returns
   * undefined if the server refuses it, and "known" if it has accepted it before and the response was lost.
   */
  protected reportPayment(result: Message): Promise<NetworkResponse | 'known' | undefined> {
    const report = () =>
      requestGrant(result).catch((error: unknown) => {
        if (PromiseError.from(error).code === EnErrorCode.CODE_GOT_REWARD) return 'known' as const;
        throw error;
      });
    return retryUntilAnswered('The answer to a payment', report);
  }

  /** Covers the game with a spinner until the channel answers. Returns undefined if there is no answer in time. */
  protected async blockInputUntil<Answer>(
    response: Promise<Answer>,
    timeoutSeconds = RESPONSE_TIMEOUT_SECONDS,
  ): Promise<Answer | undefined> {
    const { Pay } = SDKManager;
    Pay.onPayLoad?.();
    try {
      return await Promise.race([response, delayPromise(timeoutSeconds).then(() => undefined)]);
    } finally {
      Pay.onPayClose?.();
    }
  }
}
