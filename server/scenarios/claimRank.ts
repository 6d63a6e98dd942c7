import { make } from '#schema/codec';
import { NcReceiveActivityRankRewardSchema, NsReceiveActivityRankRewardSchema } from '#schema/pb';
import { claimOnPage } from './typeCode';

/** Claims the prize of a ranking on the page that was opened last. Rejects if the server refuses or does not answer. */
export const claimRank = (sRecordId: string): Promise<void> =>
  claimOnPage(make(NcReceiveActivityRankRewardSchema, { sRecordId }), NsReceiveActivityRankRewardSchema);
