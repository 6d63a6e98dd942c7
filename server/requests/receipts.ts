import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type HuaWeiPurchase,
  HuaWeiPurchaseSchema,
  type NcHuaWeiIapVerify,
  NcHuaWeiIapVerifySchema,
  type NcHuaWeiObtainOwnedPurchaseDataVerify,
  NcHuaWeiObtainOwnedPurchaseDataVerifySchema,
  type NcIosIapVerify,
  NcIosIapVerifySchema,
  NsHuaWeiIapVerifySchema,
  NsIosIapVerifySchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { hasMadeOrder } from '../orders/orderId';
import { appStoreProduct, type PaymentContext, withPayment, withRefundLetter } from '../orders/payment';
import { priceOf } from '../orders/sellers';
import { Refusal } from '../Refusal';
import { md5 } from '../sign';
import type { World } from '../World';
import { type HandlerResult, handle, type Request } from './Request';

export const receipts = [
  handle(NcHuaWeiIapVerifySchema, verifyPurchase),
  handle(NcHuaWeiObtainOwnedPurchaseDataVerifySchema, verifyOwned),
  handle(NcIosIapVerifySchema, verifyProduct),
];

/**
 * Receipts for purchases with play money start with this text. The server accepts no others, because no payment service
 * signs receipts for it.
 */
export const PLAY_RECEIPT = 'paid with play money';

export function checkReceipt(proof: unknown, world: World): void {
  if (world.playMoney && typeof proof === 'string' && proof.startsWith(PLAY_RECEIPT)) return;
  throw new Refusal(
    EnErrorCode.CODE_IAP_INVALID_INFO,
    `the local server accepts only receipts that start with "${PLAY_RECEIPT}"`,
  );
}

/**
 * Pays an order with an App Store receipt: the order that the game names, or else the newest unpaid order for the
 * product.
 * If all orders for the product were paid before, the price is refunded. A receipt counts only once. The
 * same player can send it again without an error.
 */
function verifyProduct({ account, body, players, tables, world }: Request<NcIosIapVerify>): HandlerResult {
  checkReceipt(body.receiptData, world);
  const parts = [make(NsIosIapVerifySchema)];
  const receipt = md5(body.receiptData);
  if (account.receipts.includes(receipt)) return { parts };
  if (players.hasReceipt(receipt))
    throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, 'somebody else has paid with it');
  if (body.orderId && !hasMadeOrder(account, body.orderId))
    throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `another player has made order ${body.orderId}`);
  const context = { tables, now: world.clock.now() };
  const known = { ...account, receipts: [...account.receipts, receipt] };
  const ordered = account.orders.filter((each) => appStoreProduct(each) === body.productId);
  const open = ordered.filter(({ state }) => state === 'open');
  const order = open.find(({ orderId }) => orderId === body.orderId) ?? open.at(-1);
  if (order) return { parts, account: withPayment(known, order.orderId, context) };
  const [paidOrder] = ordered;
  if (!paidOrder) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `nobody has ordered ${body.productId}`);
  return { parts, account: withRefundLetter(known, paidOrder.amount, context) };
}

type SignedPurchase = Pick<NcHuaWeiIapVerify, 'inAppPurchaseData' | 'inAppDataSignature'>;

/** The data that Huawei signs for a purchase. */
interface SignedData {
  readonly developerChallenge?: string;
  readonly purchaseToken?: string;
  readonly productId?: string;
  /** Id of the order, which the game gave to Huawei. */
  readonly developerPayload?: string;
}

function verifyPurchase({ body, ...request }: Request<NcHuaWeiIapVerify>): HandlerResult {
  return payOrders([body], request);
}

function verifyOwned({ body, ...request }: Request<NcHuaWeiObtainOwnedPurchaseDataVerify>): HandlerResult {
  const { itemList } = read<{ itemList?: readonly SignedPurchase[] }>(body.data);
  return payOrders(Array.isArray(itemList) ? itemList : [], request);
}

/**
 * Pays the orders of this player. Purchases of other players on the same phone stay unfinished until these players
 * return.
 */
function payOrders(
  purchases: readonly SignedPurchase[],
  { account, tables, world }: Omit<Request, 'body'>,
): HandlerResult {
  const context = { tables, now: world.clock.now() };
  const list: HuaWeiPurchase[] = [];
  let paid = account;
  for (const { inAppDataSignature, inAppPurchaseData } of purchases) {
    checkReceipt(inAppDataSignature, world);
    const purchase = read<SignedData>(inAppPurchaseData);
    if (!hasMadeOrder(account, String(purchase.developerPayload))) continue;
    paid = withPurchase(paid, purchase, context);
    const { developerChallenge, purchaseToken } = purchase;
    list.push(make(HuaWeiPurchaseSchema, { developerChallenge, purchaseToken }));
  }
  if (purchases.length > 0 && list.length === 0)
    throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, 'another player has made this order');
  return { parts: [make(NsHuaWeiIapVerifySchema, { list })], account: paid };
}

/**
 * Pays the order that a Huawei purchase names. If the order was removed or is for other goods, the price of the product
 * is refunded.
 */
function withPurchase(
  account: Account,
  { developerPayload = '', productId = '' }: SignedData,
  context: PaymentContext,
): Account {
  const order = account.orders.find(({ orderId }) => orderId === developerPayload);
  if (order?.pid === productId) return withPayment(account, order.orderId, context);
  const receipt = md5(developerPayload);
  if (account.receipts.includes(receipt)) return account;
  const price = priceOf(productId, context.tables);
  if (!price) throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, `no goods "${productId}" are sold`);
  const known = { ...account, receipts: [...account.receipts, receipt] };
  return withRefundLetter(known, Math.round(price * 100), context);
}

function read<Fields extends object>(text: string): Fields {
  try {
    const value: unknown = JSON.parse(text);
    if (typeof value === 'object' && value) return value as Fields;
  } catch {
    // The error below is thrown instead.
  }
  throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, 'this purchase cannot be read');
}
