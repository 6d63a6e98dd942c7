import type { LoopRun } from './LoopRun';

const counts = new WeakMap<LoopRun, { runs: number; timedOrders: number; milestones: number }>();

/** For bots: what has come of an event's timed runs. Counts from the first call on, which is to come before one ends. */
export function countRuns(run: LoopRun) {
  const known = counts.get(run);
  if (known) return known;
  const came = { runs: 0, timedOrders: 0, milestones: 0 };
  counts.set(run, came);
  const settle = run.settle.bind(run);
  run.settle = () => {
    const settled = settle();
    if (settled) {
      came.runs++;
      came.timedOrders += settled.orders;
      came.milestones += settled.reached.length;
    }
    return settled;
  };
  return came;
}
