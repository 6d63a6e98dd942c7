import { makeRivals, paceOfPass, type Rival } from '#content/rivals';
import type { EventRun } from './RankRun';

/**
 * The simulated players of an event run, by group. They are not stored on the disk, because the same event run always
 * gives the same players.
 */
export interface RivalLists {
  readonly byDay: readonly (readonly Rival[])[];
  readonly byGroup: readonly (readonly Rival[])[];
}

interface Sizes {
  readonly byDay: readonly number[];
  readonly byGroup: readonly number[];
}

/**
 * Creates the simulated players of each group. One place in each group is left for a real player.
 * Their names are unique, because the total list contains all of them. Their scores are based on `goal`.
 */
export function createRivals(eventRun: EventRun, goal: number, { byDay, byGroup }: Sizes): RivalLists {
  const names = new Set<string>();
  const pace = { begin: eventRun.begin, end: eventRun.end, ...paceOfPass(goal) };
  const invent = (kind: string, sizes: readonly number[]) =>
    sizes.map((size, i) =>
      makeRivals({ seed: `${eventRun.activityId}:${kind}:${i + 1}`, count: size - 1, ...pace }, names),
    );
  return { byGroup: invent('group', byGroup), byDay: invent('day', byDay) };
}
