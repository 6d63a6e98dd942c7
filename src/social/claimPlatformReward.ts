import { claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import type { GetType } from '#data/enums/GetType';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NcPlatformRewardSchema, NsPlatformRewardSchema } from '#schema/pb';

/**
 * Result of a claim. "granted": the reward was granted. "grantedBefore": it was already granted earlier. "failed": the
 * claim can be repeated.
 */
export type PlatformClaimOutcome = 'granted' | 'grantedBefore' | 'failed';

/**
 * Claims a reward for using a feature of the platform, such as reminders. If the result is "failed", the player sees a
 * message.
 */
export async function claimPlatformReward(id: string, source: GetType): Promise<PlatformClaimOutcome> {
  const message = make(NcPlatformRewardSchema, { id });
  const claim = await claimFromServer(message, NsPlatformRewardSchema, source);
  if (claim.outcome === 'granted') return 'granted';
  if (claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD) return 'grantedBefore';
  showClaimFailure(claim);
  return 'failed';
}
