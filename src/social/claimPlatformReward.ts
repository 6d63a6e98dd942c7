import { claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import type { GetType } from '#data/GetType';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NcPlatformRewardSchema, NsPlatformRewardSchema } from '#schema/pb';

/** "open": it was not paid, and can be asked for again. */
export type PlatformPayment = 'paid' | 'paid before' | 'open';

/** Has the server pay a reward for something done around the game. The player hears when it did not work. */
export async function claimPlatformReward(id: string, source: GetType): Promise<PlatformPayment> {
  const message = make(NcPlatformRewardSchema, { id });
  const claim = await claimFromServer(message, NsPlatformRewardSchema, source);
  if (claim.outcome === 'granted') return 'paid';
  if (claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD) return 'paid before';
  showClaimFailure(claim);
  return 'open';
}
