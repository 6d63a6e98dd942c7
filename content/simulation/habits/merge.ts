import { ItemState, ItemType } from '#board/items/ItemDefine';
import type { FullCell } from '../Board';
import { levelOf, lineOf } from '../world';
import type { Habit } from './View';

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
  let best: { readonly score: number; readonly from: FullCell; readonly to: FullCell } | undefined;
  const offer = (score: number, from: FullCell, to: FullCell) => {
    if (score > (best?.score ?? 0)) best = { score, from, to };
  };
  for (const from of open.filter(({ item }) => !item.isTop)) {
    const { item } = from;
    const isGood = item.is(ItemType.Merge);
    const loose = isGood && !player.isCareless ? (spare.get(item.id) ?? 0) : 2;
    if (loose < 1) continue;
    const sealed = player.board.cells.find(
      (cell): cell is FullCell => cell.item?.state === ItemState.Sealed && player.board.canMerge(from, cell),
    );
    if (sealed) offer(90 - item.level, from, sealed);
    const twin = open.find((cell) => player.board.canMerge(from, cell));
    if (!twin || loose < 2) continue;
    const lasts = item.produces && !item.is(ItemType.DisappearProduce, ItemType.BoxProduce);
    if (lasts) offer(95, from, twin);
    else if ((wanted.get(item.row.ownchain) ?? 0) > item.level) offer(80 - item.level, from, twin);
    else if (isTight || !isGood) offer(60 - item.level, from, twin);
  }
  if (!best) return false;
  player.merge(best.from, best.to);
  return true;
};
