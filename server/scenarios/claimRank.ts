import { make } from '#schema/codec';
import { EnMid, NcReceiveActivityRankRewardSchema, NsReceiveActivityRankRewardSchema } from '#schema/pb';
import type { GamePage } from './GamePage';

/** What a feature does that lets the server pay; rejects when the server refuses or does not answer. */
export async function claimRank(page: GamePage, sRecordId: string): Promise<void> {
  const { PlayerManager, NetworkManager, SaveUserDataRequestQueue } = page.game;
  const letGo = PlayerManager.requests.hold();
  try {
    PlayerManager.synchronizeUserData();
    const message = make(NcReceiveActivityRankRewardSchema, { sRecordId });
    const request = NetworkManager.session.POST(EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD, message);
    await SaveUserDataRequestQueue.appendRequest(request);
    const change = request.response?.takeResponsePart(NsReceiveActivityRankRewardSchema)?.content.change;
    if (!change) return;
    page.save.userData.version = change.version;
    page.save.lastUpedUserDataVersion = change.version;
    for (const { itemId, amount } of change.changes) page.save.userResData.setResourceByType(Number(itemId), amount);
  } finally {
    letGo();
  }
}
