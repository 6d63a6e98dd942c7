import { PlayerManager } from '#data/PlayerManager';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { make } from '#schema/codec';
import { idOfMessage } from '#schema/messages';
import { NcHalloweenHitPinataSchema, type NsHalloweenHitPinata, NsHalloweenHitPinataSchema } from '#schema/pb';

/** Hits are blocked until the server responds, but at most for this time. */
const MAX_BLOCK_SECONDS = 2;

/** Reports the player's hits to the server, as part of the save. Returns undefined if that failed. */
export async function reportHits(activityId: string): Promise<NsHalloweenHitPinata | undefined> {
  if (!PlayerManager.synchronizeUserData()) return undefined;
  const message = make(NcHalloweenHitPinataSchema, { activityId, isRankInfo: true });
  const request = NetworkManager.session.POST(idOfMessage(message), message);
  const release = PlayerManager.requests.begin();
  void delayPromise(MAX_BLOCK_SECONDS).then(release);
  try {
    await SaveUserDataRequestQueue.appendRequest(request);
    return request.response?.takeResponsePart(NsHalloweenHitPinataSchema)?.content;
  } catch (error) {
    Logger.info('The hits could not be reported to the server.', error);
    if (!request.response) TipsManager.instance?.show('UI_internet_check');
    return undefined;
  } finally {
    release();
  }
}
