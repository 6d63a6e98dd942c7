import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { WareObject } from '#data/parts/WareObject';
import type { WareItem } from '#data/SavedItem';
import type { Point } from '#engine/math';

/** One wanted thing, and where on the order's cell it is to arrive. */
export interface NeededItem {
  readonly itemId: string;
  readonly position: Point;
}

interface Taken {
  readonly item: WareItem;
  readonly wanted: NeededItem;
}

/** Which thing comes from where: one for each wanted thing. */
export interface TakePlan {
  readonly fromBoard: readonly (Taken & { readonly grid: GameBoardGrid })[];
  readonly fromWarehouse: readonly (Taken & { readonly slot: WareObject })[];
}

/** The board gives first, the warehouse what it lacks. Nothing when a single thing is missing. */
export function planTake(
  wanted: readonly NeededItem[],
  grids: readonly GameBoardGrid[],
  slots: readonly WareObject[],
): TakePlan | undefined {
  const freeGrids = [...grids];
  const freeSlots = [...slots];
  const fromBoard: TakePlan['fromBoard'][number][] = [];
  const fromWarehouse: TakePlan['fromWarehouse'][number][] = [];
  for (const thing of wanted) {
    const grid = takeFirst(freeGrids, ({ item }) => item?.itemId === thing.itemId);
    const slot = grid ? undefined : takeFirst(freeSlots, ({ itemData }) => itemData?.itemId === thing.itemId);
    if (grid?.item) fromBoard.push({ grid, item: grid.item, wanted: thing });
    else if (slot?.itemData) fromWarehouse.push({ slot, item: slot.itemData, wanted: thing });
    else return undefined;
  }
  return { fromBoard, fromWarehouse };
}

/**
 * A finger may have laid the things of a plan elsewhere since: they are taken from there, and what lies in their old cells
 * stays.
 */
export const relocatePlan = (plan: TakePlan, grids: readonly GameBoardGrid[]): TakePlan => ({
  ...plan,
  fromBoard: plan.fromBoard.flatMap((taken) => {
    const grid = grids.find(({ item }) => item === taken.item);
    return grid ? [{ ...taken, grid }] : [];
  }),
});

function takeFirst<T>(list: T[], fits: (each: T) => boolean): T | undefined {
  const index = list.findIndex(fits);
  return index < 0 ? undefined : list.splice(index, 1)[0];
}
