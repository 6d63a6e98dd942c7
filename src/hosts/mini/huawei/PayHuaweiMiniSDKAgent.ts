import type { Message } from '@bufbuild/protobuf';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { callRuntime } from '../MiniGame';
import type { OwnedPurchases, Purchase } from '../QuickGame';
import { runtime } from '../runtime';

/** Price type of consumable products. */
const CONSUMABLE = 0;

/** Data that is needed to consume a purchase. */
interface PurchaseToken {
  readonly developerChallenge?: string;
  readonly purchaseToken: string;
}

/**
 * Sells through Huawei's store. After a payment, the game server verifies the purchase. Then the game consumes it, so
 * that the product can be bought again. If this fails, the next start tries again.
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
    const purchase = callRuntime(runtime.quick.createPurchaseIntent, { purchaseIntentReq });
    return this.awaitPayment(
      purchase.then((result) => this.verify(result)),
      orderId,
    );
  }

  private get app() {
    return { applicationID: this.info?.appId, publicKey: this.info?.appKey };
  }

  /**
   * Verifies and consumes a purchase. Never rejects, because the player has paid: if it fails, the next start tries
   * again.
   */
  private async verify({ inAppDataSignature, inAppPurchaseData }: Purchase): Promise<void> {
    const message = make(pb.NcHuaWeiIapVerifySchema, { inAppDataSignature, inAppPurchaseData });
    try {
      await this.verifyAndConsume(message);
    } catch (error) {
      Logger.warn('The purchase could not be consumed. The next start tries again.', error);
    }
  }

  private async consumeEarlierPurchases(): Promise<void> {
    for (const page of await this.loadOwnedPages()) {
      if (!page.itemList?.length) continue;
      const message = make(pb.NcHuaWeiObtainOwnedPurchaseDataVerifySchema, { purchaseData: JSON.stringify(page) });
      if (await this.verifyAndConsume(message)) void SDKManager.Pay.queryOrder(true);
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
   * Lets the game server verify purchases, then consumes them, so that the products can be bought again. False if the
   * server does not accept them.
   */
  private async verifyAndConsume(proof: Message): Promise<boolean> {
    const response = (await this.reportPayment(proof))?.takeResponsePart(pb.NsHuaWeiIapVerifySchema);
    if (!response?.isSuccess) return false;
    for (const purchase of [...response.content.list].reverse()) {
      const { developerChallenge, purchaseToken } = JSON.parse(purchase) as PurchaseToken;
      const consumeOwnedPurchaseReq = { ...this.app, developerChallenge, purchaseToken };
      await callRuntime(runtime.quick.consumeOwnedPurchase, { consumeOwnedPurchaseReq });
    }
    return true;
  }
}
