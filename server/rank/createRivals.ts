import { makeRivals, type Rival } from '#content/rivals';
import type { EventRun } from './RankRun';

/** The simulated players of an event run, by group. They are computed from the run's id, so nothing is stored. */
export interface RivalLists {
  readonly byDay: readonly (readonly Rival[])[];
  readonly byGroup: readonly (readonly Rival[])[];
}

interface Sizes {
  readonly byDay: readonly number[];
  readonly byGroup: readonly number[];
}

/**
 * Creates the simulated players of each group, one fewer than the size of the group. Their names are unique, because
 * the total list contains all of them.
 * `goal` is the final score of a player who plays every day.
 */
export function createRivals(round: EventRun, goal: number, { byDay, byGroup }: Sizes): RivalLists {
  const names = new Set<string>();
  const pace = { begin: round.begin, end: round.end, best: goal * 1.3, middle: goal * 0.6 };
  const invent = (kind: string, sizes: readonly number[]) =>
    sizes.map((size, i) =>
      makeRivals({ seed: `${round.activityId}:${kind}:${i + 1}`, count: size - 1, ...pace }, names),
    );
  return { byGroup: invent('group', byGroup), byDay: invent('day', byDay) };
}
