import { showRewards } from '#common/rewards/showRewards';
import { Entry } from '#framework/Entry';
import { showAndWait } from '#framework/views/showAndWait';
import type { Settlement } from './LoopEvent';
import type { LoopRun } from './LoopRun';
import type {} from './WorkshopSettleViewController';

/** What the window is opened with. */
export interface Settled {
  readonly run: LoopRun;
  readonly result: Settlement;
}

/** Counts a run that is over, pays for it, and shows that. */
export function showSettlement(run: LoopRun, seen: () => void): void {
  const result = run.settle();
  if (!result) return;
  const settled: Settled = { run, result };
  // One window at a time: the count, what it has paid, then whatever follows.
  void showAndWait(Entry.getController('WorkshopSettleViewController'), settled)
    .then(() => showRewards(result.rewards))
    .then(seen);
}
