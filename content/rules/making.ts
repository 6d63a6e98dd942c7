import { ItemType } from '#board/items/ItemDefine';
import { TaskType } from '#data/TaskType';
import { headOf, type Item, is, list, number } from '../loadTables';
import type { Inspection } from './Inspection';

interface Gift {
  readonly level: number;
  readonly id: string;
}

/** Who can make what, from which level on. */
export interface Making {
  /** Things that every player gets. */
  readonly gifts: readonly Gift[];
  /** Lines, each with the level from which somebody can make it. */
  readonly since: ReadonlyMap<string, number>;
  /** What lies in the open on the first board. */
  readonly seeds: readonly string[];
  canMake(id: string, level: number): boolean;
}

/** The lines of all that comes out of an item. */
export const linesFrom = (items: Inspection['items'], maker: Item | undefined): readonly (string | undefined)[] =>
  list(maker?.createData).map((entry) => items.get(headOf(entry))?.ownchain);

export function whoMakes({ rows, items }: Inspection): Making {
  const seeds = rows('mainboards').flatMap(({ type, item }) => (type === '0' ? [item] : []));
  const gifts = [
    ...seeds.map((id) => ({ level: 1, id })),
    ...rows('levels').flatMap(({ reward }, i) => list(reward).map((id) => ({ level: i + 2, id }))),
    ...rows('mainTasks')
      .filter(({ taskType }) => !is(taskType, TaskType.RandomLowlyTask))
      .flatMap((row) => list(row.rewardItems).map((id) => ({ level: number(row.Levelunlockid), id }))),
  ];
  const since = new Map<string, number>();
  for (const { level, id } of gifts) {
    const maker = items.get(id);
    if (!is(maker?.isCreator, ItemType.TapProduce, ItemType.AutoProduce)) continue;
    for (const line of linesFrom(items, maker))
      if (line) since.set(line, Math.min(since.get(line) ?? Number.POSITIVE_INFINITY, level));
  }
  return {
    gifts,
    since,
    seeds,
    canMake: (id, level) => {
      const item = items.get(id);
      return (
        is(item?.isCreator, ItemType.Merge) && (since.get(item?.ownchain ?? '') ?? Number.POSITIVE_INFINITY) <= level
      );
    },
  };
}
