import { type DescMessage, isMessage, type MessageShape } from '@bufbuild/protobuf';
import {
  EnMid,
  NcCompleteTaskSchema,
  NcIapBuySchema,
  NcIapFinishBuySchema,
  NcIapSearchBillOrderSchema,
  NcReceiveActivityRankRewardSchema,
  NcUserSaveDataSchema,
} from '#schema/pb';
import { claimRankReward } from './claimRankReward';
import { completeTask } from './completeTask';
import { gameConfig, gameVersionConfig } from './gameConfig';
import { login } from './login';
import { buy, finishBuy, searchOrders } from './purchases';
import type { Answer, Handler, OpenHandler, Request } from './Request';
import { saveUserData, serveUserData } from './userData';

/** Gives a handler the message that its id names. */
function of<Desc extends DescMessage>(
  schema: Desc,
  handler: (request: Request<MessageShape<Desc>>) => Answer,
): Handler {
  return (request) => {
    const { body } = request;
    if (!isMessage(body, schema))
      throw new Error(`${schema.typeName} expected, got ${body?.$typeName ?? 'no message'}`);
    return handler({ ...request, body });
  };
}

export const openHandlers: ReadonlyMap<EnMid, OpenHandler> = new Map<EnMid, OpenHandler>([
  [EnMid.MID_NC_GAME_CONFIG, gameConfig],
  [EnMid.MID_NC_GAME_VERSION_CONFIG, gameVersionConfig],
]);

/** What the server can do. Requests that are missing here are answered with success and no parts. */
export const handlers: ReadonlyMap<EnMid, Handler> = new Map<EnMid, Handler>([
  [EnMid.MID_NC_USER_DATA, serveUserData],
  [EnMid.MID_NC_USER_SAVE_DATA, of(NcUserSaveDataSchema, saveUserData)],
  [EnMid.MID_NC_COMPLETE_TASK, of(NcCompleteTaskSchema, completeTask)],
  [EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD, of(NcReceiveActivityRankRewardSchema, claimRankReward)],
  [EnMid.MID_NC_IAP_BUY, of(NcIapBuySchema, buy)],
  [EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, of(NcIapSearchBillOrderSchema, searchOrders)],
  [EnMid.MID_NC_IAP_FINISH_BUY, of(NcIapFinishBuySchema, finishBuy)],
  ...loginIds().map((id): [EnMid, Handler] => [id, login]),
]);

function loginIds(): EnMid[] {
  const names = Object.keys(EnMid).filter((name) => /^MID_NC_.*_LOGIN$/.test(name));
  return names.map((name) => EnMid[name as keyof typeof EnMid]);
}
