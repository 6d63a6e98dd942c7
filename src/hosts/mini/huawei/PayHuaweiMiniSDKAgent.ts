import type { Message } from '@bufbuild/protobuf';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { callRuntime } from '../MiniGame';
import type { OwnedPurchases } from '../QuickGame';
import { runtime } from '../runtime';

type Consumable = Pick<pb.HuaWeiPurchase, 'developerChallenge' | 'purchaseToken'>;

/** Returns the id of the order that a purchase has paid. The game server sends it to Huawei as `extra`. */
const orderOf = (purchase: string): string => String(JSON.parse(purchase).developerPayload ?? '');

/** Price type of consumable products. */
const CONSUMABLE = 0;

/**
 * Sells through Huawei's store. After a payment, the game server verifies the purchase. Then the game consumes it, so
 * that the product can be bought again. If this fails, the next start and the next failed payment try again.
 */
@registerClass('PayHuaweiMiniSDKAgent')
export class PayHuaweiMiniSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = pb.EnPayType.PAY_TYPE_HUAWEI_MINI;

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    callRuntime(runtime.quick.isEnvReady, { isEnvReadyReq: { applicationID: info.appId } }).catch((error: unknown) =>
      Logger.info('The payment service is not ready.', error),
    );
  }

  warmUp(): void {
    this.consumeEarlierPurchases().catch((error: unknown) =>
      Logger.info('Earlier purchases could not be consumed. The next start tries again.', error),
    );
  }

  protected charge({ orderId, pid, extra }: pb.NsIapBuy): Promise<PayFailCode> {
    const purchaseIntentReq = { ...this.app, productId: pid, priceType: CONSUMABLE, developerPayload: extra };
    const intent = callRuntime(runtime.quick.createPurchaseIntent, { purchaseIntentReq });
    // The player may have paid nevertheless, now or earlier. Huawei does not sell a product again until it is consumed.
    intent.catch(() => this.warmUp());
    const payment = intent.then(async ({ inAppDataSignature, inAppPurchaseData }) => {
      const receipt = make(pb.NcHuaWeiIapVerifySchema, { inAppDataSignature, inAppPurchaseData });
      if (!(await this.verify(receipt, inAppPurchaseData))) return false;
      // The player may have continued the payment of an earlier order for the same product.
      const paidOrder = orderOf(inAppPurchaseData);
      return !paidOrder || paidOrder === extra ? orderId : paidOrder;
    });
    return this.awaitPayment(payment, orderId);
  }

  private get app() {
    return { applicationID: this.info?.appId, publicKey: this.info?.appKey };
  }

  private async consumeEarlierPurchases(): Promise<void> {
    for (const page of await this.loadOwnedPages()) {
      if (!page.itemList?.length) continue;
      const data = JSON.stringify(page);
      if (!(await this.verify(make(pb.NcHuaWeiObtainOwnedPurchaseDataVerifySchema, { data })))) continue;
      for (const { inAppPurchaseData } of page.itemList) payments.confirmContinued(orderOf(inAppPurchaseData));
      void SDKManager.Pay.orders.awaitOrder();
    }
  }

  /**
   * Loads the whole list of purchases, which Huawei sends in parts. No purchase may be consumed before that, because
   * the rest of the list would shift.
   */
  private async loadOwnedPages(continuationToken = ''): Promise<readonly OwnedPurchases[]> {
    const ownedPurchasesReq = { ...this.app, priceType: CONSUMABLE, continuationToken };
    const page = await callRuntime(runtime.quick.obtainOwnedPurchases, { ownedPurchasesReq });
    const next = page.continuationToken;
    return next && next !== continuationToken ? [page, ...(await this.loadOwnedPages(next))] : [page];
  }

  /**
   * Lets the game server verify purchases, and starts to consume them. Resolves to false if the server does not accept
   * them. `purchase` is the JSON text of the purchase if there is only one.
   */
  private async verify(proof: Message, purchase?: string): Promise<boolean> {
    const response = await this.reportPayment(proof);
    const part = response === 'known' ? undefined : response?.takeResponsePart(pb.NsHuaWeiIapVerifySchema);
    const accepted = response === 'known' && purchase ? [JSON.parse(purchase)] : part?.isSuccess && part.content.list;
    if (!accepted) return false;
    // Not awaited, because the server delivers the goods even if Huawei never answers.
    void this.consume(accepted);
    return true;
  }

  /** Consumes purchases, so that the products can be bought again. Never rejects. */
  private async consume(purchases: readonly Consumable[]): Promise<void> {
    try {
      for (const { developerChallenge, purchaseToken } of [...purchases].reverse()) {
        const consumeOwnedPurchaseReq = { ...this.app, developerChallenge, purchaseToken };
        await callRuntime(runtime.quick.consumeOwnedPurchase, { consumeOwnedPurchaseReq });
      }
    } catch (error) {
      Logger.warn('A purchase could not be consumed. The next start tries again.', error);
    }
  }
}
