import { randomUUID } from 'node:crypto';
import type { Publisher } from '#hosts/mini/douyin/Publisher';
import type { Callbacks, MiniGame } from '#hosts/mini/MiniGame';
import type { Purchase, QuickGame } from '#hosts/mini/QuickGame';
import type { PaymentWindow } from '#hosts/native/testing/stores';
import { PLAY_RECEIPT } from '../../requests/receipts';

/** The player has cancelled the payment. */
const CANCELLED = 1;

interface Payments {
  /** Called when the payment service reports a paid order to the game server. */
  payOrder(orderId: string): void;
  /** Called when WeChat reports a payment to the game server. 100 fen are one yuan. */
  topUp(fen: number, paymentId: string): void;
  /** Called when the payment window opens. The test decides what the player does. */
  show(window: PaymentWindow): void;
}

function once(act: () => void): () => void {
  let isDone = false;
  return () => {
    if (!isDone) act();
    isDone = true;
  };
}

/** Creates test doubles of the payment services of all mini games and quick games. */
export function miniStores({ payOrder, topUp, show }: Payments) {
  /** The player's purchases at Huawei that the game has not consumed. */
  const owned: Purchase[] = [];
  /** Orders that the player has left unpaid at Huawei, by product. The next purchase of the product continues them. */
  const leftOrders = new Map<string, string>();
  const requestPayment = (pay: () => void, { success, fail }: Callbacks<object>, orderId?: string) =>
    show({
      pay,
      orderId,
      answer: (isPaid, errCode = CANCELLED) =>
        isPaid ? success?.({}) : fail?.({ errMsg: 'requestMidasPayment:fail', errCode }),
    });

  const calls: MiniGame & QuickGame = {
    requestMidasPayment({ prepayId, buyQuantity = 0, ...callbacks }) {
      const paymentId = randomUUID();
      requestPayment(() => (prepayId ? payOrder(prepayId) : topUp(buyQuantity, paymentId)), callbacks);
    },
    pay({ orderInfo, orderNo = '', cancel, success, fail }) {
      // What the runtimes answer is not documented. It can be a text, as in other calls of vivo.
      const callbacks = { success: () => success?.('success'), fail };
      // Only vivo gets the order as JSON text, in `orderInfo`.
      if (!orderInfo) requestPayment(() => payOrder(orderNo), callbacks);
      else requestPayment(() => payOrder(JSON.parse(orderInfo).cpOrderNumber), { ...callbacks, fail: cancel });
    },
    createPurchaseIntent({ purchaseIntentReq: { developerPayload, productId }, success, ...callbacks }) {
      if (owned.some(({ inAppPurchaseData }) => JSON.parse(inAppPurchaseData).productId === productId)) {
        callbacks.fail?.({ errMsg: 'The player owns this product, and the game has not consumed it.' });
        return;
      }
      const orderId = leftOrders.get(productId) ?? developerPayload;
      leftOrders.set(productId, orderId);
      const data = { developerPayload: orderId, productId, purchaseToken: orderId };
      const purchase = { inAppPurchaseData: JSON.stringify(data), inAppDataSignature: PLAY_RECEIPT };
      const pay = once(() => {
        owned.push(purchase);
        leftOrders.delete(productId);
      });
      const sell = () => {
        pay();
        success?.(purchase);
      };
      requestPayment(pay, { ...callbacks, success: sell }, orderId);
    },
    /** Returns at most one purchase for each call. */
    obtainOwnedPurchases({ ownedPurchasesReq: { continuationToken }, success }) {
      const next = Number(continuationToken) + 1;
      const itemList = owned.slice(next - 1, next);
      success?.({ itemList, ...(next < owned.length && { continuationToken: String(next) }) });
    },
    consumeOwnedPurchase({ consumeOwnedPurchaseReq: { purchaseToken }, success }) {
      const index = owned.findIndex(({ inAppPurchaseData }) => inAppPurchaseData.includes(purchaseToken));
      if (index >= 0) owned.splice(index, 1);
      success?.({});
    },
  };

  const publisher: Publisher = {
    async pay({ orderId, notifySuccess }) {
      requestPayment(() => payOrder(orderId), {
        success: () => notifySuccess({ paid: true }),
        fail: () => notifySuccess(),
      });
      return {};
    },
  };
  return { calls, publisher, owned, leftOrders };
}
