import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { WareObject } from '#data/parts/WareObject';
import type { WareItem } from '#data/SavedItem';
import type { Point } from '#engine/math';

/** An item that an order needs, and the world coordinates of its slot in the order cell. */
export interface NeededItem {
  readonly itemId: string;
  readonly position: Point;
}

interface Taken {
  readonly item: WareItem;
  readonly neededItem: NeededItem;
}

/** The board cell or warehouse slot from which each needed item is taken. */
export interface TakePlan {
  readonly fromBoard: readonly (Taken & { readonly grid: GameBoardGrid })[];
  readonly fromWarehouse: readonly (Taken & { readonly slot: WareObject })[];
}

/** Finds each needed item on the board, or else in the warehouse. Returns undefined if an item is in neither. */
export function planTake(
  neededItems: readonly NeededItem[],
  grids: readonly GameBoardGrid[],
  slots: readonly WareObject[],
): TakePlan | undefined {
  const freeGrids = [...grids];
  const freeSlots = [...slots];
  const fromBoard: TakePlan['fromBoard'][number][] = [];
  const fromWarehouse: TakePlan['fromWarehouse'][number][] = [];
  for (const needed of neededItems) {
    const grid = takeFirst(freeGrids, ({ item }) => item?.itemId === needed.itemId);
    const slot = grid ? undefined : takeFirst(freeSlots, ({ itemData }) => itemData?.itemId === needed.itemId);
    if (grid?.item) fromBoard.push({ grid, item: grid.item, neededItem: needed });
    else if (slot?.itemData) fromWarehouse.push({ slot, item: slot.itemData, neededItem: needed });
    else return undefined;
  }
  return { fromBoard, fromWarehouse };
}

function takeFirst<T>(list: T[], fits: (each: T) => boolean): T | undefined {
  const index = list.findIndex(fits);
  return index < 0 ? undefined : list.splice(index, 1)[0];
}
