import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import { make } from '#schema/codec';
import { EnMid, NcIapBuySchema, NsIapBuySchema, EnPayPointType as Point } from '#schema/pb';
import type { DeliveryController } from '#store/delivery/DeliveryController';
import type { GamePage } from './GamePage';

interface Till {
  readonly delivery: DeliveryController;
  /** What the boxes of rewards have shown. */
  readonly boxes: readonly number[][];
  /** The player turns back at the till when this is false. */
  agrees: boolean;
}

/** Money can be spent on this page: with a till, a delivery, and a box of rewards that the player closes at once. */
export async function openTill(page: GamePage, enableIap = true): Promise<Till> {
  const { DeliveryController } = await import('#store/delivery/DeliveryController');
  const { PlayerPayTagManager } = await import('#common/pay/PlayerPayTagManager');
  const boxes: number[][] = [];
  const show = (rewards: readonly { amount: number }[], closed?: () => void) => {
    boxes.push(rewards.map(({ amount }) => amount));
    closed?.();
  };
  page.controllers.set('RewardViewController', {
    showRewardView: (_style: unknown, rewards: readonly { amount: number }[], closed?: () => void) =>
      show(rewards, closed),
    showRewardViewWithReorder: (
      _style: unknown,
      rewards: readonly { amount: number }[],
      _layer: unknown,
      closed?: () => void,
    ) => show(rewards, closed),
  });
  page.game.SDKManager.Pay.serverPayFlag = enableIap;
  page.game.Entry.instance?.addManager(PlayerPayTagManager);
  const till: Till = { delivery: new DeliveryController(), boxes, agrees: true };
  page.controllers.set('PayViewController', { payWithPlayMoney: async () => till.agrees });
  till.delivery.onGameStart();
  return till;
}

/** Buys goods whose price, as the game shows it, is `price` in yuan. */
export const buy = (page: GamePage, pId: string, point_type = Point.POINT_GIFT, price = 6): Promise<PayFailCode> =>
  new Promise((resolve) => {
    const order = { userId: page.uid, point_type, pId, price, level: 1, propCount: 1, details: pId, time: 0 };
    page.game.SDKManager.Pay.pay(order, resolve);
  });

/** Makes an order without asking for money, and returns its id. */
export async function orderOnly(page: GamePage, pid: string, pointType = Point.POINT_GIFT): Promise<string> {
  const request = page.game.NetworkManager.session.POST(EnMid.MID_NC_IAP_BUY, make(NcIapBuySchema, { pointType, pid }));
  await page.game.SaveUserDataRequestQueue.appendRequest(request);
  return request.response?.takeResponsePart(NsIapBuySchema)?.content.orderId ?? '';
}
