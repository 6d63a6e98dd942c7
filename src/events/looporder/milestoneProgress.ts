import type { Milestone } from './LoopEvent';

/**
 * Returns the progress on a bar with equal distances between the milestones. `share` is the progress on the whole bar,
 * `shareToNext` the progress from the last reached milestone to the next one. Both are from 0 to 1.
 */
export function milestoneProgress(
  milestones: readonly Milestone[],
  orders: number,
): { readonly share: number; readonly shareToNext: number } {
  const count = milestones.length;
  const next = milestones.findIndex(({ order }) => order > orders);
  if (!count || next < 0) return { share: 1, shareToNext: 0 };
  const from = milestones[next - 1]?.order ?? 0;
  const shareToNext = (orders - from) / ((milestones[next]?.order ?? 0) - from);
  return { share: (next + shareToNext) / count, shareToNext };
}
