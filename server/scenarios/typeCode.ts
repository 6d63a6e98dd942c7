import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NcCdKeyRewardSchema, NsCdKeyRewardSchema } from '#schema/pb';

/** Redeems a code on the page that was opened last; rejects when the server refuses or does not answer. */
export async function typeCode(cdKey: string): Promise<void> {
  const { claimFromServer } = await import('#common/rewards/serverRewards');
  const { GetType } = await import('#data/GetType');
  const message = make(NcCdKeyRewardSchema, { cdKey });
  const claim = await claimFromServer(message, NsCdKeyRewardSchema, GetType.CdKey);
  if (claim.outcome === 'refused') throw new Error(EnErrorCode[claim.code]);
  if (claim.outcome === 'unanswered') throw new Error('no answer');
}
