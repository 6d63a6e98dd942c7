import { PlayerManager } from '#data/PlayerManager';
import { OrderType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import { openPayments } from '#platform/pay/openPayments';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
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

/** Purchases whose payment has not ended, such as "3:180030" (`point` and `id`). */
const ongoingPurchases = new Set<string>();

/**
 * Starts a payment. Returns true if the player has paid: the rewards are granted separately.
 * After a network error the player can retry. Returns false at once if a purchase of the same goods has not ended, or if
 * it was paid and the server does not know this yet. If it is not known whether it was paid, asks the player first.
 */
export async function buy(purchase: Purchase): Promise<boolean> {
  const purchaseKey = `${purchase.point}:${purchase.id}`;
  if (ongoingPurchases.has(purchaseKey)) return false;
  if (openPayments.isPaid(purchase.point, purchase.id)) {
    TipsManager.instance?.show('pay_on_its_way');
    void SDKManager.Pay.orders.refresh();
    return false;
  }
  ongoingPurchases.add(purchaseKey);
  try {
    // The browser stores nothing, so the purchase will be lost when the page closes.
    if (PlayerManager.instance?.isLostWithPage && !(await ask('UI_buy_not_kept', 'UI_buy_anyway'))) return false;
    return await charge(purchase);
  } finally {
    ongoingPurchases.delete(purchaseKey);
  }
}

/** Shows a question. Returns true if the player taps the button, and false if the player closes the window. */
function ask(question: string, button: string): Promise<boolean> {
  return new Promise((resolve) => {
    const prompt = Entry.getController('CommonViewController');
    if (!prompt) return resolve(false);
    const [yes, no] = [() => resolve(true), () => resolve(false)];
    prompt.showTip(question, yes, no, button);
  });
}

async function charge(purchase: Purchase): Promise<boolean> {
  const { Pay } = SDKManager;
  const knownOrders = getKnownOrders();
  let mayBePaid = openPayments.has(purchase.point, purchase.id);
  // The player may have paid before without seeing the rewards. Checks this first, to avoid a second payment.
  let isPaid = mayBePaid || Pay.orders.isRefreshing ? await wasPaid(purchase, knownOrders, mayBePaid) : false;
  for (;;) {
    while (isPaid === undefined) {
      // With empty texts, the window says that the request has failed, and offers a retry.
      if (!(await ask('', ''))) {
        void Pay.orders.refresh();
        return false;
      }
      isPaid = await wasPaid(purchase, knownOrders);
    }
    if (isPaid) return true;
    if (mayBePaid) {
      if (!(await ask('pay_again', 'pay_again_yes'))) return false;
      mayBePaid = false;
      // The goods may have arrived in the meantime.
      if (isListed(purchase, knownOrders)) return true;
    }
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

type KnownOrders = ReturnType<typeof getKnownOrders>;

const isFor =
  ({ point, id }: Purchase) =>
  ({ pointType, pid }: PayOrder): boolean =>
    pointType === point && pid === id;

/** True if the server has listed a new order for these goods, even if their rewards were granted in the meantime. */
const isListed = (purchase: Purchase, { reported }: KnownOrders): boolean =>
  [...SDKManager.Pay.orders.listed.values()].some((order) => !reported.has(order.orderId) && isFor(purchase)(order));

/** Asks the server whether a payment without a response was successful. Returns undefined if this is still unknown. */
async function wasPaid(purchase: Purchase, known: KnownOrders, mayBePaid?: boolean): Promise<boolean | undefined> {
  const spinner = LoadingManager.instance?.showLoading();
  try {
    return await SDKManager.Pay.orders.findPaid(
      (list) =>
        list.filter(isFor(purchase)).some(({ orderId }) => !known.delivered.has(orderId)) || isListed(purchase, known),
      mayBePaid,
    );
  } catch (error) {
    Logger.warn('It is not known yet if the order was paid.', error);
    // While the connection is closed, requests fail at once. The spinner then shows the player that the game has tried.
    await delayPromise(1);
    return undefined;
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
}
