import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import { make } from '#schema/codec';
import { EnMid, NcIapBuySchema, NsIapBuySchema, EnPayPointType as Point, type RewardItem } from '#schema/pb';
import type { DeliveryController } from '#store/delivery/DeliveryController';
import type { GamePage } from './GamePage';

interface PurchaseDoubles {
  readonly delivery: DeliveryController;
  /** Amounts of the rewards in each reward window that was shown. */
  readonly rewardWindows: readonly number[][];
  /** False if the player cancels the payment. */
  agreesToPay: boolean;
}

/**
 * Prepares a page for purchases: with a payment window and the delivery of goods. Reward windows are closed at once.
 */
export async function preparePurchases(page: GamePage, enableIap = true): Promise<PurchaseDoubles> {
  const { DeliveryController } = await import('#store/delivery/DeliveryController');
  const { PlayerPayTagManager } = await import('#common/pay/PlayerPayTagManager');
  const rewardWindows: number[][] = [];
  const show = (rewards: readonly { amount: number }[], closed?: () => void) => {
    rewardWindows.push(rewards.map(({ amount }) => amount));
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
  const doubles: PurchaseDoubles = { delivery: new DeliveryController(), rewardWindows, agreesToPay: true };
  page.controllers.set('PayViewController', { payWithPlayMoney: async () => doubles.agreesToPay });
  doubles.delivery.onGameStart();
  return doubles;
}

/** Buys goods. `price` is the price in yuan. */
export const buy = (
  page: GamePage,
  pId: string,
  point_type = Point.POINT_GIFT,
  price = 6,
  rewards: readonly RewardItem[] = [],
): Promise<PayFailCode> =>
  new Promise((resolve) => {
    const order = { userId: page.uid, point_type, pId, price, level: 1, propCount: 1, details: pId, time: 0, rewards };
    page.game.SDKManager.Pay.pay(order, resolve);
  });

/** Starts a purchase without paying. Returns the id of its order. */
export async function orderOnly(page: GamePage, pid: string, pointType = Point.POINT_GIFT): Promise<string> {
  const request = page.game.NetworkManager.session.POST(EnMid.MID_NC_IAP_BUY, make(NcIapBuySchema, { pointType, pid }));
  await page.game.SaveUserDataRequestQueue.appendRequest(request);
  return request.response?.takeResponsePart(NsIapBuySchema)?.content.orderId ?? '';
}
