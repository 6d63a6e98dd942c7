import { PlayerManager } from '#data/PlayerManager';
import { OrderType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { unlistedPurchases } from '#platform/pay/unlistedPurchases';
import { SDKManager } from '#platform/SDKManager';
import type { EnPayPointType, PayOrder, RewardItem } from '#schema/pb';

/** A purchase for real money. */
export interface Purchase {
  readonly point: EnPayPointType;
  /** Id of the goods in their table. */
  readonly id: string;
  /** In yuan. */
  readonly price: number;
  readonly name: string;
  /** Name of the goods in the payment dialog. `name` by default. */
  readonly title?: string | undefined;
  /** Amount of goods. 1 by default. */
  readonly count?: number;
  /** Rewards that are not fixed in the tables, such as cards that the player has chosen. */
  readonly rewards?: readonly RewardItem[];
}

export function createPayOrder({ point, id, price, name, title, count = 1, rewards }: Purchase): PayOrderInfo {
  const { userId = '', level = 1 } = PlayerManager.instance?.userData ?? {};
  const order = { userId, level, point_type: point, pId: id, price, propCount: count, details: name };
  return { ...order, title, time: TickManager.timestamp, ...(rewards && { rewards }) };
}

/**
 * Seconds before each request for the list of paid orders, if the player may have paid with credit. The server can list
 * such an order some seconds late.
 */
const CREDIT_RETRY_SECONDS = [0, 1, 2, 3];

/** Purchases whose payment has not ended, such as "3:180030" (`point` and `id`). */
const ongoingPurchases = new Set<string>();

/**
 * Starts a payment. Returns true if the player has paid: the rewards are granted separately.
 * After a network error the player can retry. Returns false at once if a purchase of the same goods has not ended, or if
 * it was paid and the server does not know this yet.
 */
export async function buy(purchase: Purchase): Promise<boolean> {
  const purchaseKey = `${purchase.point}:${purchase.id}`;
  if (ongoingPurchases.has(purchaseKey)) return false;
  if (unlistedPurchases.has(purchase.point, purchase.id)) {
    TipsManager.instance?.show('pay_on_its_way');
    void SDKManager.Pay.orders.refresh();
    return false;
  }
  ongoingPurchases.add(purchaseKey);
  try {
    if (PlayerManager.instance?.isLostWithPage && !(await confirmTemporaryPurchase())) return false;
    return await charge(purchase);
  } finally {
    ongoingPurchases.delete(purchaseKey);
  }
}

/**
 * Warns the player that the browser stores nothing, so the purchase will be lost when the page closes. Returns true if
 * the player buys anyway.
 */
function confirmTemporaryPurchase(): Promise<boolean> {
  return new Promise((resolve) => {
    const prompt = Entry.getController('CommonViewController');
    if (!prompt) return resolve(false);
    const [yes, no] = [() => resolve(true), () => resolve(false)];
    prompt.showTip('UI_buy_not_kept', yes, no, 'UI_buy_anyway');
  });
}

async function charge(purchase: Purchase): Promise<boolean> {
  const { Pay } = SDKManager;
  const knownOrders = getKnownOrders();
  // The player may have paid before without seeing the rewards. Checks this first, to avoid a second payment.
  let isPaid = Pay.orders.isRefreshing ? await wasPaid(purchase, knownOrders) : false;
  for (;;) {
    while (isPaid === undefined) {
      if (!(await askToRetry())) {
        void Pay.orders.refresh();
        return false;
      }
      isPaid = await wasPaid(purchase, knownOrders);
    }
    if (isPaid) return true;
    const code = await new Promise<PayFailCode>((resolve) => Pay.pay(createPayOrder(purchase), resolve));
    if (code === PayFailCode.None) return true;
    if (code === PayFailCode.Elsewhere) return false;
    if (code !== PayFailCode.NetworkError) {
      TipsManager.instance?.show(code === PayFailCode.GoodsPending ? 'pay_last_gift_first' : 'pay_fail');
      return false;
    }
    isPaid = undefined;
  }
}

/**
 * Returns the ids of earlier purchases. `reported`: the server has listed them as paid. `delivered`: their rewards were
 * granted, but the server may still list them.
 */
const getKnownOrders = () => ({
  reported: new Set(SDKManager.Pay.orders.listed.keys()),
  delivered: new Set(PlayerManager.instance?.userResData.getOrderIdsByType(OrderType.Store)),
});

/**
 * Asks the server whether a payment without a response was successful. Returns undefined if this is still unknown.
 * Also checks `listed`, because the server may no longer list a purchase whose rewards were granted in the meantime.
 */
async function wasPaid(
  { point, id }: Purchase,
  { reported, delivered }: ReturnType<typeof getKnownOrders>,
): Promise<boolean | undefined> {
  const { orders, agent } = SDKManager.Pay;
  const isForSameGoods = ({ pointType, pid }: PayOrder) => pointType === point && pid === id;
  const spinner = LoadingManager.instance?.showLoading();
  try {
    for (const delay of agent?.usesCredit ? CREDIT_RETRY_SECONDS : [0]) {
      if (delay > 0) await delayPromise(delay);
      const list = await orders.request();
      if (list.some((order) => !delivered.has(order.orderId) && isForSameGoods(order))) return true;
      if ([...orders.listed.values()].some((order) => !reported.has(order.orderId) && isForSameGoods(order)))
        return true;
    }
    return false;
  } catch (error) {
    Logger.warn('It is not known yet if the order was paid.', error);
    // While the connection is closed, requests fail at once. The spinner then shows the player that the game has tried.
    await delayPromise(1);
    return undefined;
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
}

function askToRetry(): Promise<boolean> {
  return new Promise((resolve) => {
    const prompt = Entry.getController('CommonViewController');
    if (!prompt) return resolve(false);
    prompt.showTip(
      '',
      () => resolve(true),
      () => resolve(false),
    );
  });
}
