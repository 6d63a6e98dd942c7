import { TipsManager } from '#framework/views/TipsManager';
import type { ClaimResult } from './serverRewards';

/** Tells the player why a claim failed: the server refused it, or no response arrived. */
export function showClaimFailure(
  { outcome }: Pick<ClaimResult, 'outcome'>,
  refusal = 'fail_receice_rank_reward',
): void {
  TipsManager.instance?.show(outcome === 'refused' ? refusal : 'UI_wlyc');
}
