import { PlayerManager } from '#data/PlayerManager';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { LoadingManager } from '#framework/views/LoadingManager';
import { AntiAddictionFlow } from '#platform/AntiAddictionFlow';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { callApp, hearApp, recordOf, textOf } from '../app';
import { Waiting } from '../Waiting';
import { UnansweredPurchases } from './UnansweredPurchases';

/** Seconds for which the game waits under a spinner until the server has heard. */
const PATIENCE = 10;

const appStore = (method: string) => ({ iOS: ['ApplePay', method] }) as const;

/**
 * Sells what the App Store has on its list. The game server pays a purchase out against its receipt; until then the
 * store keeps it open and brings it again with the next start.
 */
@registerClass('PayAppleSDKAgent')
export class PayAppleSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = pb.EnPayType.PAY_TYPE_IOS_NATIVE;
  private readonly waiting = new Waiting(PayFailCode.NetworkError);
  private readonly unanswered = new UnansweredPurchases();
  /** Product and order of the last purchase that the player has started in this run. */
  private product = '';
  private orderId = '';
  /** Receipts whose price counts already against what a minor may spend. */
  private readonly counted = new Set<string>();

  warmUp(): void {
    callApp(appStore('readyToHandleReceipt'));
  }

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    callApp(appStore('queryProductWithIds:'), info.productIds.join(','));
    hearApp('APPLE_PAY_RESULT', (text) => {
      const { result, pid, receipt } = recordOf(text) ?? {};
      const isPaid = result === true;
      Logger.info(`支付结果: ${isPaid}`);
      if (!isPaid) {
        this.unanswered.remove(this.orderId);
        this.waiting.answer(PayFailCode.Cancel);
        return;
      }
      if (pid === this.product) this.waiting.answer(PayFailCode.None);
      void this.verify(textOf(pid), textOf(receipt));
    });
  }

  protected async charge({ pid, orderId }: pb.NsIapBuy, { userId }: PayOrderInfo): Promise<PayFailCode> {
    this.product = pid;
    this.orderId = orderId;
    this.unanswered.add({ userId, product: pid, orderId });
    const purchase = this.waiting.ask(() => {
      const hasStarted = callApp(appStore('buyWithPid:'), pid) === true;
      if (!hasStarted) this.unanswered.remove(orderId);
      return hasStarted;
    });
    return (await this.blockInputUntil(purchase)) ?? PayFailCode.Elsewhere;
  }

  private async verify(productId: string, receiptData: string): Promise<void> {
    const orderId = this.unanswered.orderFor(productId, PlayerManager.instance?.userData.userId ?? '') ?? '';
    const told = this.reportPayment(make(pb.NcIosIapVerifySchema, { productId, receiptData, orderId }));
    const spinner = LoadingManager.instance?.showLoading();
    void Promise.race([told, delayPromise(PATIENCE)]).then(() => LoadingManager.instance?.hideLoading(spinner));
    if (!(await told)?.takeResponsePart(pb.NsIosIapVerifySchema)?.isSuccess) return;
    this.unanswered.remove(orderId);
    if (!this.counted.has(receiptData)) AntiAddictionFlow.submitPay(priceOf(productId));
    this.counted.add(receiptData);
    callApp(appStore('cosumeTransactionWithPid:'), productId);
    void SDKManager.Pay.queryOrder(true);
  }
}

/** In yuan; the last digits of a product's name. */
const priceOf = (productId: string): number => Number.parseInt(productId.slice(-3), 10) || 0;
