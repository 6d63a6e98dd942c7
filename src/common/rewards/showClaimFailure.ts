import { TipsManager } from '#framework/views/TipsManager';
import type { ClaimResult } from './serverRewards';

/**
 * Shows a message about a failed claim. If there was no response, the text is about the network. Otherwise, `refusal`
 * is the key of the text.
 */
export function showClaimFailure(
  { outcome }: Pick<ClaimResult, 'outcome'>,
  refusal = 'fail_receice_rank_reward',
): void {
  TipsManager.instance?.show(outcome === 'unanswered' ? 'UI_wlyc' : refusal);
}
