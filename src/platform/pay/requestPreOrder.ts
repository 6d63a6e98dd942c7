import { Logger } from '#framework/host/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import type { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import type { PayOrderInfo } from './PayOrderInfo';

/** Result of a purchase request to the game server. */
export interface PreOrder {
  readonly order?: pb.NsIapBuy | undefined;
  /** Set if the player must first buy credit at WeChat. */
  readonly topUp?: pb.NsIapNeedPay | undefined;
  /** Set if the server has refused the purchase, but not if its response was lost. */
  readonly refusal?: EnErrorCode | undefined;
}

/** Requests an order for a purchase from the game server. The request includes the save. */
export async function requestPreOrder(
  { point_type: pointType, pId, rewards }: PayOrderInfo,
  payType: pb.EnPayType,
  extraFields: { readonly engineVersion?: string } = {},
): Promise<PreOrder> {
  const message = make(pb.NcIapBuySchema, {
    pointType,
    pid: String(pId),
    payType,
    rewards,
    ...extraFields,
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
