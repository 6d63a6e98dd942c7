import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { OrderType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import type { EnPayPointType, PayOrder, RewardItem } from '#schema/pb';

/** What somebody buys. */
export interface Sale {
  readonly point: EnPayPointType;
  /** The row of the goods. */
  readonly id: string;
  /** In yuan. */
  readonly price: number;
  readonly name: string;
  /** How the player reads it, where orders call it otherwise. */
  readonly title?: string | undefined;
  /** How many things are in it. */
  readonly count?: number;
  /** Only where the player chooses. */
  readonly rewards?: readonly RewardItem[];
}

export function createPayOrder({ point, id, price, name, title, count = 1, rewards }: Sale): PayOrderInfo {
  const { userId = '', level = 1 } = PlayerManager.instance?.userData ?? {};
  const order = { userId, level, point_type: point, pId: id, price, propCount: count, details: name };
  return { ...order, title, time: TickManager.timestamp, ...(rewards && { rewards }) };
}

/** The goods for which somebody is paying now. */
const atTheTill = new Set<string>();

/**
 * Takes the money. True: paid, and the goods come by themselves. Trouble with the network can be tried again. A second tap
 * while the till is open buys nothing.
 */
export async function buy(sale: Sale): Promise<boolean> {
  const goods = `${sale.point}:${sale.id}`;
  if (atTheTill.has(goods)) return false;
  atTheTill.add(goods);
  try {
    if (PlayerManager.instance?.isLostWithPage && !(await knowsTheRisk())) return false;
    return await charge(sale);
  } finally {
    atTheTill.delete(goods);
  }
}

/** Nobody pays for things that end with this page without having heard it. */
function knowsTheRisk(): Promise<boolean> {
  return new Promise((resolve) => {
    const prompt = Entry.getController('CommonViewController');
    if (!prompt) return resolve(false);
    const [yes, no] = [() => resolve(true), () => resolve(false)];
    prompt.showTip('UI_buy_not_kept', yes, no, 'UI_buy_anyway');
  });
}

async function charge(sale: Sale): Promise<boolean> {
  const { Pay } = SDKManager;
  const before = ordersNow();
  // Whoever saw nothing come taps again: first the server tells what was paid.
  let isPaid = Pay.mayHaveUnreportedOrders ? await wasPaid(sale, before) : false;
  for (;;) {
    while (isPaid === undefined) {
      if (!(await wantsToTryAgain())) {
        Pay.pollUntilAnswered();
        return false;
      }
      isPaid = await wasPaid(sale, before);
    }
    if (isPaid) return true;
    const code = await new Promise<PayFailCode>((resolve) => Pay.pay(createPayOrder(sale), resolve));
    if (code === PayFailCode.None) return true;
    if (code === PayFailCode.Elsewhere) return false;
    if (code !== PayFailCode.NetworkError) {
      TipsManager.instance?.show('pay_fail');
      return false;
    }
    isPaid = undefined;
  }
}

/** Those that were told, and those whose goods have come: they may be listed on until they are closed. */
const ordersNow = () => ({
  told: new Set(SDKManager.Pay.paidOrders.keys()),
  delivered: new Set(PlayerManager.instance?.userResData.getOrderIdsByType(OrderType.Store)),
});

/**
 * The payment may have gone through, and only its answer got lost. Without a list of orders nobody knows. Goods that came
 * while the player was asked are listed no more.
 */
async function wasPaid(
  { point, id }: Sale,
  { told, delivered }: ReturnType<typeof ordersNow>,
): Promise<boolean | undefined> {
  const { Pay } = SDKManager;
  const isIt = ({ pointType, pid }: PayOrder) => pointType === point && pid === id;
  let isListed: boolean | undefined;
  await Pay.queryOrder(true, undefined, (_found, orders) => {
    isListed = orders?.some((order) => !delivered.has(order.orderId) && isIt(order));
  });
  return [...Pay.paidOrders.values()].some((order) => !told.has(order.orderId) && isIt(order)) || isListed;
}

function wantsToTryAgain(): Promise<boolean> {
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
