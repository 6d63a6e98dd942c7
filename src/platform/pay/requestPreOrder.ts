import { Logger } from '#framework/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import type { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import type { PayOrderInfo } from './PayOrderInfo';

/** What the game server says to a wish. */
export interface PreOrder {
  readonly order?: pb.NsIapBuy | undefined;
  /** The player's money at the runtime does not last for it. */
  readonly topUp?: pb.NsIapNeedPay | undefined;
  /** Nothing when there was no answer at all. */
  readonly refusal?: EnErrorCode | undefined;
}

/**
 * Asks for an order; its price and goods are the server's. The save travels along: the server looks there for what some
 * goods hold.
 */
export async function requestPreOrder(
  { point_type: pointType, pId, rewards }: PayOrderInfo,
  payType: pb.EnPayType,
  more: { readonly afterPay?: boolean; readonly engineVersion?: string } = {},
): Promise<PreOrder> {
  const message = make(pb.NcIapBuySchema, {
    pointType,
    pid: String(pId),
    payType,
    rewards,
    takesCredit: true,
    ...more,
  });
  const request = NetworkManager.session.POST(pb.EnMid.MID_NC_IAP_BUY, message);
  const spinner = LoadingManager.instance?.showLoading();
  try {
    await SaveUserDataRequestQueue.appendRequest(request);
  } catch (error) {
    Logger.warn(`No order was made for "${pId}" of point ${pointType}.`, error);
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
  const { response } = request;
  const order = response?.takeResponsePart(pb.NsIapBuySchema);
  const topUp = response?.takeResponsePart(pb.NsIapNeedPaySchema);
  if (topUp?.isSuccess) return { topUp: topUp.content };
  return order?.isSuccess ? { order: order.content } : { refusal: response?.errorCode };
}
