import type { Message } from '@bufbuild/protobuf';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { ChannelPaySDKAgent } from '#platform/pay/ChannelPaySDKAgent';
import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import type { PaySDKInfo } from '#platform/pay/PaySDKInfo';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { ask } from '../MiniGame';
import type { OwnedPurchases, Purchase } from '../QuickGame';
import { runtime } from '../runtime';

/** Things that are used up. */
const PRICE_TYPE = 0;

/** What uses a purchase up. */
interface Owned {
  readonly developerChallenge?: string;
  readonly purchaseToken: string;
}

/**
 * Sells through the maker's service, which gives the player a purchase to own. The game server pays it out against its
 * proof; then it is used up. What was owned when the game ended is taken up at the next start.
 */
@registerClass('PayHuaweiMiniSDKAgent')
export class PayHuaweiMiniSDKAgent extends ChannelPaySDKAgent {
  protected readonly payType = pb.EnPayType.PAY_TYPE_HUAWEI_MINI;

  protected override onInit(info: PaySDKInfo): void {
    super.onInit(info);
    ask(runtime.quick.isEnvReady, { isEnvReadyReq: { applicationID: info.appId } }).catch((error: unknown) =>
      Logger.info('Nothing can be paid here yet.', error),
    );
  }

  warmUp(): void {
    this.takeUpOwned().catch((error: unknown) => Logger.info('Earlier purchases stay open.', error));
  }

  protected charge({ orderId, pid, extra }: pb.NsIapBuy): Promise<PayFailCode> {
    const purchaseIntentReq = { ...this.app, productId: pid, priceType: PRICE_TYPE, developerPayload: extra };
    const purchase = ask(runtime.quick.createPurchaseIntent, { purchaseIntentReq });
    return this.awaitPayment(
      purchase.then((owned) => this.verify(owned)),
      orderId,
    );
  }

  private get app() {
    return { applicationID: this.info?.appId, publicKey: this.info?.appKey };
  }

  /** Paid it is, whatever comes of this: what the server refuses now is taken up at the next start. */
  private async verify({ inAppDataSignature, inAppPurchaseData }: Purchase): Promise<void> {
    const message = make(pb.NcHuaWeiIapVerifySchema, { inAppDataSignature, inAppPurchaseData });
    try {
      await this.useUp(message);
    } catch (error) {
      Logger.warn('The purchase could not be used up.', error);
    }
  }

  private async takeUpOwned(): Promise<void> {
    for (const page of await this.ownedPages()) {
      if (!page.itemList?.length) continue;
      const message = make(pb.NcHuaWeiObtainOwnedPurchaseDataVerifySchema, { purchaseData: JSON.stringify(page) });
      if (await this.useUp(message)) void SDKManager.Pay.queryOrder(true);
    }
  }

  /** All of them before the first is used up, which moves the others. */
  private async ownedPages(continuationToken = ''): Promise<readonly OwnedPurchases[]> {
    const ownedPurchasesReq = { ...this.app, priceType: PRICE_TYPE, continuationToken };
    const page = await ask(runtime.quick.obtainOwnedPurchases, { ownedPurchasesReq });
    const next = page.continuationToken;
    return next && next !== continuationToken ? [page, ...(await this.ownedPages(next))] : [page];
  }

  /** What the server has paid out can be bought again. True when there was something. */
  private async useUp(proof: Message): Promise<boolean> {
    const verified = (await this.reportPayment(proof))?.takeResponsePart(pb.NsHuaWeiIapVerifySchema);
    if (!verified?.isSuccess) return false;
    for (const purchase of [...verified.content.list].reverse()) {
      const { developerChallenge, purchaseToken } = JSON.parse(purchase) as Owned;
      const consumeOwnedPurchaseReq = { ...this.app, developerChallenge, purchaseToken };
      await ask(runtime.quick.consumeOwnedPurchase, { consumeOwnedPurchaseReq });
    }
    return true;
  }
}
