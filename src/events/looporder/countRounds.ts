import type { LoopRun } from './LoopRun';

const counts = new WeakMap<LoopRun, { runs: number; timedOrders: number; milestones: number }>();

/**
 * For bots: counts an event's rounds, their completed orders and their reached milestones, from the first call on. A
 * round counts when its rewards are granted.
 */
export function countRounds(run: LoopRun) {
  const known = counts.get(run);
  if (known) return known;
  const totals = { runs: 0, timedOrders: 0, milestones: 0 };
  counts.set(run, totals);
  const settle = run.settle.bind(run);
  run.settle = () => {
    const settled = settle();
    if (settled) {
      totals.runs++;
      totals.timedOrders += settled.orders;
      totals.milestones += settled.reachedMilestones.length;
    }
    return settled;
  };
  return totals;
}
