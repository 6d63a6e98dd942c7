import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcHuaWeiIapVerify,
  NcHuaWeiIapVerifySchema,
  type NcHuaWeiObtainOwnedPurchaseDataVerify,
  NcHuaWeiObtainOwnedPurchaseDataVerifySchema,
  type NcIosIapVerify,
  NcIosIapVerifySchema,
  NsHuaWeiIapVerifySchema,
  NsIosIapVerifySchema,
} from '#schema/pb';
import { appStoreProduct, withCredit, withPayment } from '../orders/payment';
import { Refusal } from '../Refusal';
import { md5 } from '../sign';
import type { World } from '../World';
import { type Answer, handle, type Request } from './Request';

export const receipts = [
  handle(NcHuaWeiIapVerifySchema, verifyPurchase),
  handle(NcHuaWeiObtainOwnedPurchaseDataVerifySchema, verifyOwned),
  handle(NcIosIapVerifySchema, verifyProduct),
];

/** No maker has signed anything for this server yet: play money has this proof, with a word for each purchase behind it. */
export const PLAY_RECEIPT = 'paid with play money';

export function checkReceipt(proof: unknown, world: World): void {
  if (world.playMoney && typeof proof === 'string' && proof.startsWith(PLAY_RECEIPT)) return;
  throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, 'nobody has signed this purchase');
}

/**
 * The App Store knows no order: the newest open one for this product is paid. A receipt pays once, for one player; told of
 * it again is fine.
 */
function verifyProduct({ account, body, players, tables, world }: Request<NcIosIapVerify>): Answer {
  checkReceipt(body.receiptData, world);
  const parts = [make(NsIosIapVerifySchema)];
  const receipt = md5(body.receiptData);
  if (account.receipts.includes(receipt)) return { parts };
  if (players.hasReceipt(receipt))
    throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, 'somebody else has paid with it');
  const till = { tables, now: world.clock.now() };
  const known = { ...account, receipts: [...account.receipts, receipt] };
  const order = account.orders.findLast((each) => each.state === 'open' && appStoreProduct(each) === body.productId);
  if (order) return { parts, account: withPayment(known, order.orderId, till) };
  const paid = account.orders.find((each) => appStoreProduct(each) === body.productId);
  if (!paid) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `nobody has ordered ${body.productId}`);
  return { parts, account: withCredit(known, paid.amount, till) };
}

type Proven = Pick<NcHuaWeiIapVerify, 'inAppPurchaseData' | 'inAppDataSignature'>;

function verifyPurchase({ body, ...request }: Request<NcHuaWeiIapVerify>): Answer {
  return payOut([body], request);
}

function verifyOwned({ body, ...request }: Request<NcHuaWeiObtainOwnedPurchaseDataVerify>): Answer {
  const { itemList } = read<{ itemList?: readonly Proven[] }>(body.purchaseData);
  return payOut(Array.isArray(itemList) ? itemList : [], request);
}

function payOut(purchases: readonly Proven[], { account, tables, world }: Omit<Request, 'body'>): Answer {
  let paid = account;
  for (const purchase of purchases) {
    checkReceipt(purchase?.inAppDataSignature, world);
    const { developerPayload } = read<{ developerPayload?: string }>(purchase.inAppPurchaseData);
    paid = withPayment(paid, String(developerPayload), { tables, now: world.clock.now() });
  }
  const list = purchases.map(({ inAppPurchaseData }) => inAppPurchaseData);
  return { parts: [make(NsHuaWeiIapVerifySchema, { list })], account: paid };
}

function read<Fields extends object>(text: string): Fields {
  try {
    const value: unknown = JSON.parse(text);
    if (typeof value === 'object' && value) return value as Fields;
  } catch {
    // Said below.
  }
  throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, 'this purchase cannot be read');
}
