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

/** `goal` is what somebody ends with who plays every day; each group keeps a place for a player. */
export function neighboursOf(round: Round, goal: number, { byDay, byGroup }: Sizes): Neighbours {
  const names = new Set<string>();
  const invent = (kind: string, sizes: readonly number[]) =>
    sizes.map((size, i) =>
      makeRivals({
        seed: `${round.activityId}:${kind}:${i + 1}`,
        count: size - 1,
        begin: round.begin,
        end: round.end,
        best: goal * 1.3,
        middle: goal * 0.6,
      }).map((rival) => ({ ...rival, nickName: ownName(rival, names) })),
    );
  return { byGroup: invent('group', byGroup), byDay: invent('day', byDay) };
}

/** All of them meet in the list of everybody, where nobody should be seen twice. */
function ownName({ nickName, userId }: Rival, taken: Set<string>): string {
  let name = nickName;
  for (let number = Number.parseInt(userId.slice(1), 36); taken.has(name); number++) name = nickName + (number % 1000);
  taken.add(name);
  return name;
}
