import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcReceiveActivityRankReward,
  NcReceiveActivityRankRewardSchema,
  NsReceiveActivityRankRewardSchema,
} from '#schema/pb';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { grantRewards } from '../save/grant';
import { type HandlerResult, handle, type Request } from './Request';

export const rankRewards = [handle(NcReceiveActivityRankRewardSchema, claimRankReward)];

function claimRankReward({ account, body, tables }: Request<NcReceiveActivityRankReward>): HandlerResult {
  const claim = `rank:${body.sRecordId}`;
  if (isGranted(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was claimed before`);
  const due = account.settlements.find((each) => each.sRecordId === body.sRecordId);
  const rewards = due && tables.bundle(due.propsId);
  if (!rewards) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `the player has no reward for ${claim}`);

  const { account: granted, change } = grantRewards(account, rewards, claim);
  return { parts: [make(NsReceiveActivityRankRewardSchema, { change })], account: granted };
}
