import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { LoadingManager } from '#framework/views/LoadingManager';
import { AntiAddictionFlow } from '#platform/AntiAddictionFlow';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { callApp, onAppEvent, recordOf, textOf } from '../app';
import { PendingAnswer } from '../PendingAnswer';
import { UnansweredPurchases } from './UnansweredPurchases';

/** Longest time that a spinner covers the game while the server verifies a purchase. */
const SPINNER_SECONDS = 10;

const appStore = (method: string) => ({ iOS: ['ApplePay', method] }) as const;

/**
 * Sells through the App Store. The game server verifies the receipt of a purchase. Until then the App Store keeps the
 * purchase open, and reports it again at each start.
 */
@registerClass('PayAppleSDKAgent')
export class PayAppleSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = pb.EnPayType.PAY_TYPE_IOS_NATIVE;
  private readonly pendingPayment = new PendingAnswer(PayFailCode.Elsewhere);
  private readonly unanswered = new UnansweredPurchases();
  /** Product and order of the player's last purchase since the start. */
  private product = '';
  private orderId = '';
  /** Receipts whose price was already reported for the spending limit of minors. */
  private readonly submittedReceipts = new Set<string>();

  warmUp(): void {
    callApp(appStore('readyToHandleReceipt'));
  }

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    callApp(appStore('queryProductWithIds:'), info.productIds.join(','));
    onAppEvent('APPLE_PAY_RESULT', (text) => {
      const { result, pid, receipt } = recordOf(text) ?? {};
      const isPaid = result === true;
      Logger.info(`支付结果: ${isPaid}`);
      if (!isPaid) {
        this.unanswered.update(this.orderId, { failedAt: TickManager.timestamp });
        payments.doubt(this.orderId);
        this.pendingPayment.answer(PayFailCode.Cancel);
        return;
      }
      if (pid === this.product) this.pendingPayment.answer(PayFailCode.None);
      void this.verify(textOf(pid), textOf(receipt));
    });
  }

  protected async charge({ pid, orderId }: pb.NsIapBuy, { userId }: PayOrderInfo): Promise<PayFailCode> {
    this.product = pid;
    this.orderId = orderId;
    this.unanswered.add({ userId, product: pid, orderId });
    let hasStarted = false;
    const answer = this.pendingPayment.request(() => {
      hasStarted = callApp(appStore('buyWithPid:'), pid) === true;
      return hasStarted;
    });
    if (!hasStarted) {
      this.unanswered.remove(orderId);
      return PayFailCode.NetworkError;
    }
    const code = await this.blockInputUntil(answer);
    if (code === undefined) this.unanswered.update(orderId, { hasTimedOut: true });
    return code ?? PayFailCode.Elsewhere;
  }

  private async verify(productId: string, receiptData: string): Promise<void> {
    const userId = PlayerManager.instance?.userData.userId ?? '';
    const orderId = this.unanswered.orderFor(productId, receiptData, userId) ?? '';
    // The game server may use the receipt for another order with the same price. It would never list an earlier one.
    if (orderId === this.orderId) payments.confirm(orderId);
    this.unanswered.update(orderId, { receipt: receiptData, failedAt: undefined });
    const report = this.reportPayment(make(pb.NcIosIapVerifySchema, { productId, receiptData, orderId }));
    const spinner = LoadingManager.instance?.showLoading();
    void Promise.race([report, delayPromise(SPINNER_SECONDS)]).then(() =>
      LoadingManager.instance?.hideLoading(spinner),
    );
    const response = await report;
    if (response !== 'known' && !response?.takeResponsePart(pb.NsIosIapVerifySchema)?.isSuccess) {
      payments.doubt(orderId);
      return;
    }
    this.unanswered.remove(orderId);
    if (!this.submittedReceipts.has(receiptData)) AntiAddictionFlow.submitPay(priceOf(productId));
    this.submittedReceipts.add(receiptData);
    callApp(appStore('cosumeTransactionWithPid:'), productId);
    void SDKManager.Pay.orders.awaitOrder();
  }
}

/** Returns the price in yuan, which is the last three digits of the product id. */
const priceOf = (productId: string): number => Number.parseInt(productId.slice(-3), 10) || 0;
