import { claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import type { GetType } from '#data/enums/GetType';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NcPlatformRewardSchema, NsPlatformRewardSchema } from '#schema/pb';

/**
 * Result of a claim. "paid": the reward was granted. "paid before": it was already granted earlier. "open": the claim
 * has failed and can be repeated.
 */
export type PlatformClaimOutcome = 'paid' | 'paid before' | 'open';

/**
 * Claims a reward for using a feature of the platform, such as reminders. If the result is "open", the player sees a
 * message.
 */
export async function claimPlatformReward(id: string, source: GetType): Promise<PlatformClaimOutcome> {
  const message = make(NcPlatformRewardSchema, { id });
  const claim = await claimFromServer(message, NsPlatformRewardSchema, source);
  if (claim.outcome === 'granted') return 'paid';
  if (claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD) return 'paid before';
  showClaimFailure(claim);
  return 'open';
}
