import { TipsManager } from '#framework/views/TipsManager';
import type { Claim } from './serverRewards';

/** Tells the player why nothing came: what the server has refused is no bad line. */
export function tellFailure({ outcome }: Pick<Claim, 'outcome'>, refusal = 'fail_receice_rank_reward'): void {
  TipsManager.instance?.show(outcome === 'refused' ? refusal : 'UI_wlyc');
}
