import { ItemType } from '#board/items/ItemDefine';
import { TaskType } from '#data/enums/TaskType';
import { headOf, type Item, is, list, number } from '../loadTables';
import type { Inspection } from './Inspection';

interface Gift {
  readonly level: number;
  readonly id: string;
}

/** Which items players can get and make, and from which player level on. */
export interface Making {
  /** Items that players get at the start, for new levels and for orders, with the player level. */
  readonly gifts: readonly Gift[];
  /** Ids of item lines, with the player level from which producers can drop their items. */
  readonly since: ReadonlyMap<string, number>;
  /** Ids of the items that are not covered on the main board at the start. */
  readonly seeds: readonly string[];
  canMake(id: string, level: number): boolean;
}

/** Returns the item lines of everything that an item can drop. */
export const linesFrom = (items: Inspection['items'], maker: Item | undefined): readonly (string | undefined)[] =>
  list(maker?.createData).map((entry) => items.get(headOf(entry))?.ownchain);

export function findMakers({ rows, items }: Inspection): Making {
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
