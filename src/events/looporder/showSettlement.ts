import { postponeRewards } from '#common/rewards/postponeCounters';
import { showRewards } from '#common/rewards/showRewards';
import { Entry } from '#framework/Entry';
import { showAndWait } from '#framework/views/showAndWait';
import type { Settlement } from './LoopEvent';
import type { LoopRun } from './LoopRun';
import type {} from './WorkshopSettleViewController';

/** Data for the window with the result of a timed round. */
export interface SettledRound {
  readonly run: LoopRun;
  readonly result: Settlement;
}

/**
 * Grants the rewards of a round that has ended, and shows the result. `onSeen` is called after the player has seen the
 * result and the rewards.
 */
export function showSettlement(run: LoopRun, onSeen: () => void): void {
  const result = run.settle();
  if (!result) return;
  const settledRound: SettledRound = { run, result };
  const countRewards = postponeRewards(result.rewards);
  // The windows open one after the other: first the result, then the rewards.
  void showAndWait(Entry.getController('WorkshopSettleViewController'), settledRound)
    .finally(countRewards)
    .then(() => showRewards(result.rewards))
    .then(onSeen);
}
