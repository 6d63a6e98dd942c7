import type { Milestone } from './LoopEvent';

/** How far so many orders have come along the bar, whose rewards stand at equal distances. */
export function wayOf(
  milestones: readonly Milestone[],
  orders: number,
): { readonly share: number; readonly rest: number } {
  const count = milestones.length;
  const next = milestones.findIndex(({ order }) => order > orders);
  if (!count || next < 0) return { share: 1, rest: 0 };
  const from = milestones[next - 1]?.order ?? 0;
  const rest = (orders - from) / ((milestones[next]?.order ?? 0) - from);
  return { share: (next + rest) / count, rest };
}
