import { ItemState, ItemType } from '#board/items/ItemDefine';
import type { Cell, FullCell } from '../Board';
import { levelOf, lineOf } from '../world';
import type { Habit } from './View';

/** Two cells with the same item. The pair with the highest score is merged. */
interface Pair {
  readonly score: number;
  readonly from: FullCell;
  readonly to: FullCell;
}

const better = (best: Pair | undefined, pair: Pair): Pair => (best && best.score >= pair.score ? best : pair);
const isSealed = (cell: Cell): cell is FullCell => cell.item?.state === ItemState.Sealed;

/**
 * Merges the most useful pair. Priorities: producers that stay on the board, items that release a covered item, items
 * for orders, other items.
 */
export const merge: Habit = (view) => {
  const { player, open, lacks, free, spare } = view;
  /** For each item line, the highest level of an item that an order still needs. */
  const wanted = new Map<string, number>();
  for (const id of lacks.flatMap(({ missing }) => missing))
    wanted.set(lineOf(id), Math.max(wanted.get(lineOf(id)) ?? 0, levelOf(id)));
  const isTight = free < (player.isCareless ? 3 : 14) || player.energy < 1;
  let best: Pair | undefined;
  /** The first sealed cell with each item. The list is reversed, because the last entry of a key wins. */
  const sealedCells = new Map(
    player.board.cells
      .filter(isSealed)
      .reverse()
      .map((cell) => [cell.item.id, cell]),
  );
  for (const from of open.filter(({ item }) => !item.isTop)) {
    const { item } = from;
    const isGood = item.is(ItemType.Merge);
    const loose = isGood && !player.isCareless ? (spare.get(item.id) ?? 0) : 2;
    if (loose < 1) continue;
    const sealed = sealedCells.get(item.id);
    if (sealed) best = better(best, { score: 90 - item.level, from, to: sealed });
    const twin = loose < 2 ? undefined : open.find((cell) => player.board.canMerge(from, cell));
    if (!twin) continue;
    const lasts = item.produces && !item.is(ItemType.DisappearProduce, ItemType.BoxProduce);
    if (lasts) best = better(best, { score: 95, from, to: twin });
    else if ((wanted.get(item.row.ownchain) ?? 0) > item.level)
      best = better(best, { score: 80 - item.level, from, to: twin });
    else if (isTight || !isGood) best = better(best, { score: 60 - item.level, from, to: twin });
  }
  if (!best) return false;
  player.merge(best.from, best.to);
  return true;
};
