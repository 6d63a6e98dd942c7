import { make } from '#schema/codec';
import { NcReceiveActivityRankRewardSchema, NsReceiveActivityRankRewardSchema } from '#schema/pb';
import { claimOnPage } from './typeCode';

/** Takes a ranking's prize on the page that was opened last; rejects when the server refuses or does not answer. */
export const claimRank = (sRecordId: string): Promise<void> =>
  claimOnPage(make(NcReceiveActivityRankRewardSchema, { sRecordId }), NsReceiveActivityRankRewardSchema);
