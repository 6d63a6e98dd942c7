import { TipsManager } from '#framework/views/TipsManager';
import type { ClaimResult } from './serverRewards';

/**
 * Shows a message about a failed claim. If the server has refused the claim, `refusal` is the key of the text.
 * Otherwise the text is about the network.
 */
export function showClaimFailure(
  { outcome }: Pick<ClaimResult, 'outcome'>,
  refusal = 'fail_receice_rank_reward',
): void {
  TipsManager.instance?.show(outcome === 'refused' ? refusal : 'UI_wlyc');
}
