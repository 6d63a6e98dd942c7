import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcReceiveActivityRankReward,
  NcReceiveActivityRankRewardSchema,
  NsReceiveActivityRankRewardSchema,
} from '#schema/pb';
import { Refusal } from '../Refusal';
import { isPaid, withGrant } from '../save/applyUpload';
import { SaveChange } from '../save/SaveChange';
import { type Answer, handle, type Request } from './Request';

export const rankRewards = [handle(NcReceiveActivityRankRewardSchema, claimRankReward)];

/** Pays the reward of an ended ranking, once. */
function claimRankReward({ account, body, tables }: Request<NcReceiveActivityRankReward>): Answer {
  const claim = `rank:${body.sRecordId}`;
  if (isPaid(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was paid`);
  const due = account.settlements.find((each) => each.sRecordId === body.sRecordId);
  const rewards = due && tables.bundle(due.propsId);
  if (!rewards) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `nothing is due for ${claim}`);

  const change = new SaveChange(account.save.parts);
  for (const reward of rewards) change.take(reward);
  const paid = withGrant(account, change.changed(), claim);
  const part = make(NsReceiveActivityRankRewardSchema, {
    change: { version: paid.save.version, changes: change.items },
  });
  return { parts: [part], account: paid };
}
