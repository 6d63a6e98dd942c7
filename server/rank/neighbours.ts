import { makeRivals, type Rival } from '#content/rivals';
import type { Round } from './RankRun';

/** The invented people of one run, by their groups. They hang on its id alone, so nothing of them is stored. */
export interface Neighbours {
  readonly byDay: readonly (readonly Rival[])[];
  readonly byGroup: readonly (readonly Rival[])[];
}

interface Sizes {
  readonly byDay: readonly number[];
  readonly byGroup: readonly number[];
}

/**
 * `goal` is what somebody ends with who plays every day; each group keeps a place for a player. All of them meet in the
 * list of everybody, so no name comes twice.
 */
export function neighboursOf(round: Round, goal: number, { byDay, byGroup }: Sizes): Neighbours {
  const names = new Set<string>();
  const pace = { begin: round.begin, end: round.end, best: goal * 1.3, middle: goal * 0.6 };
  const invent = (kind: string, sizes: readonly number[]) =>
    sizes.map((size, i) =>
      makeRivals({ seed: `${round.activityId}:${kind}:${i + 1}`, count: size - 1, ...pace }, names),
    );
  return { byGroup: invent('group', byGroup), byDay: invent('day', byDay) };
}
