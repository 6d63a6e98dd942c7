import { Logger } from '#framework/host/Logger';
import { md5 } from '#framework/utils/md5';
import { EnMid, type NcHead, type NsMessage } from '#schema/pb';

/** Requests whose response needs no valid signature. */
const UNSIGNED_REPLIES: readonly EnMid[] = [
  EnMid.MID_NC_GAME_CONFIG,
  EnMid.MID_NC_GAME_VERSION_CONFIG,
  EnMid.MID_NC_AUTO_LOGIN,
  EnMid.MID_NC_ACCOUNT_LOGIN,
  EnMid.MID_NC_QQ_AUTH_LOGIN,
  EnMid.MID_NC_TT_AUTH_LOGIN,
  EnMid.MID_NC_VISITOR_LOGIN,
  EnMid.MID_NC_WX_AUTH_LOGIN,
  EnMid.MID_NC_TY_AUTH_LOGIN,
  EnMid.MID_NC_HUA_WEI_AUTH_LOGIN,
  EnMid.MID_NC_VIVO_AUTH_LOGIN,
  EnMid.MID_NC_OPPO_AUTH_LOGIN,
  EnMid.MID_NC_ENERGY_AUTH_LOGIN,
  EnMid.MID_NC_N_B_SDK_AUTH_LOGIN,
];

/** True if an HTTP response has the id of the request and, where one is required, a valid signature. */
export function isReplyValid(cmd: EnMid, reply: NsMessage, head: NcHead | undefined, token: string): boolean {
  const msgId = head?.msgId ?? '';
  if (reply.msgId !== msgId) {
    Logger.info('msgId invalid');
    return false;
  }
  if (UNSIGNED_REPLIES.includes(cmd)) return true;
  const sign = md5(`${reply.cTime ?? 0}${reply.sTime ?? 0}${head?.uid ?? ''}${msgId}${token}`);
  if (reply.sign?.toLowerCase() === sign) return true;
  Logger.error(`cmd ${cmd} sign invalid`);
  return false;
}
