import { PlayerManager } from '#data/PlayerManager';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { TipsManager } from '#framework/views/TipsManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { make } from '#schema/codec';
import { idOfMessage } from '#schema/messages';
import { NcHalloweenHitPinataSchema, type NsHalloweenHitPinata, NsHalloweenHitPinataSchema } from '#schema/pb';

/** Seconds for which the pot stands still while the server counts; without a connection one plays on. */
const PATIENCE = 2;

/** Tells the server of the hits, which travel in the save. Nothing when it has not heard of them now. */
export async function tellHits(activityId: string): Promise<NsHalloweenHitPinata | undefined> {
  if (!PlayerManager.writeLocalSave()) return undefined;
  const message = make(NcHalloweenHitPinataSchema, { activityId, isRankInfo: true });
  const request = NetworkManager.session.POST(idOfMessage(message), message);
  const letGo = PlayerManager.requests.begin();
  void delayPromise(PATIENCE).then(letGo);
  try {
    await SaveUserDataRequestQueue.appendRequest(request);
    return request.response?.takeResponsePart(NsHalloweenHitPinataSchema)?.content;
  } catch (error) {
    Logger.info('The server has not heard of the hits.', error);
    if (!request.response) TipsManager.instance?.show('UI_internet_check');
    return undefined;
  } finally {
    letGo();
  }
}
