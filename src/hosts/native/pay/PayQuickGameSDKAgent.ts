/*
 * Sells an order through `QuickGameNative` and turns the app's yes or no into a `PayFailCode`.
 * `onInit` sets the callback that answers `pendingPayment`, and `charge` waits for that answer, so
 * `onInit` must have run before a payment can be answered. The callback carries no order id.
 */
import { registerClass } from '#framework/classes/registry';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { payments } from '#platform/pay/payments';
import { EnPayType, type NsIapBuy } from '#schema/pb';
import { QuickGameNative, QuickPayModel } from '../bridges/QuickGameNative';
import { PendingAnswer } from '../PendingAnswer';

/** Short, because an app may report only paid orders. A cancelled payment then gets no answer. */
const ANSWER_TIMEOUT_SECONDS = 3;

@registerClass('PayQuickGameSDKAgent')
export class PayQuickGameSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = EnPayType.PAY_TYPE_QUICK;
  private readonly pendingPayment = new PendingAnswer(PayFailCode.Elsewhere);

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    QuickGameNative.quickGame.payCall = (paid) =>
      this.pendingPayment.answer(paid ? PayFailCode.None : PayFailCode.Cancel);
  }

  protected async charge({ amount, orderId }: NsIapBuy, request: PayOrderInfo): Promise<PayFailCode> {
    const { details, pId, level, propCount, userId: roleID, time } = request;
    const order = { amount, orderId, details, goodsId: String(pId), level, roleID, time };
    const answer = this.pendingPayment.request(
      () => QuickGameNative.quickGame.pay(new QuickPayModel({ ...order, propCount: Math.max(1, propCount) })),
      PayFailCode.Cancel,
    );
    // Confirming hangs on the answer itself, not on the limited wait below. If the answer comes
    // after 5 seconds, `charge` has already returned `Elsewhere`, but the order is still confirmed
    // or doubted.
    const result = answer.then((code) => {
      if (code === PayFailCode.None) payments.confirm(orderId);
      if (code === PayFailCode.Cancel) payments.doubt(orderId);
      return code;
    });
    return (await this.blockInputUntil(result, ANSWER_TIMEOUT_SECONDS)) ?? PayFailCode.Elsewhere;
  }
}
