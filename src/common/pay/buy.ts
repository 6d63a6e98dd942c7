import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import type { EnPayPointType, RewardItem } from '#schema/pb';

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
 * Starts a payment. Returns true if the player has paid: the rewards are granted separately.
 * After a network error the player can retry. Returns false at once if a purchase of the same goods has not ended, or if
 * they were paid and have not arrived yet. If it is not known whether they were paid, asks the player first.
 */
export async function buy(purchase: Purchase): Promise<boolean> {
  if (payments.isBuying(purchase.id)) return false;
  if (payments.isOnItsWay(purchase.id)) {
    TipsManager.instance?.show('pay_on_its_way');
    void SDKManager.Pay.orders.refresh();
    return false;
  }
  return payments.run(purchase.id, async () => {
    // The browser stores nothing, so the purchase will be lost when the page closes.
    if (PlayerManager.instance?.isLostWithPage && !(await ask('UI_buy_not_kept', 'UI_buy_anyway'))) return false;
    return charge(purchase);
  });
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
  const knownOrders = payments.listedOrders(purchase.id);
  const isListed = () => payments.listedOrders(purchase.id).some((orderId) => !knownOrders.includes(orderId));
  let mayBePaid = payments.mayBePaid(purchase.id);
  // The player may have paid before without seeing the rewards. Checks this first, to avoid a second payment.
  let isPaid = mayBePaid || Pay.orders.isRefreshing ? await wasPaid(isListed, mayBePaid) : false;
  for (;;) {
    while (isPaid === undefined) {
      // With empty texts, the window says that the request has failed, and offers a retry.
      if (!(await ask('', ''))) {
        void Pay.orders.refresh();
        return false;
      }
      isPaid = await wasPaid(isListed);
    }
    if (isPaid) return true;
    if (mayBePaid) {
      if (!(await ask('pay_again', 'pay_again_yes'))) return false;
      mayBePaid = false;
      // The goods may have arrived in the meantime.
      if (isListed()) return true;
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

/** Asks the server whether a payment without a response was successful. Returns undefined if this is still unknown. */
async function wasPaid(isListed: () => boolean, mayBePaid?: boolean): Promise<boolean | undefined> {
  const spinner = LoadingManager.instance?.showLoading();
  try {
    return await SDKManager.Pay.orders.findPaid(isListed, mayBePaid);
  } catch (error) {
    Logger.warn('It is not known yet if the order was paid.', error);
    // While the connection is closed, requests fail at once. The spinner then shows the player that the game has tried.
    await delayPromise(1);
    return undefined;
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
}
