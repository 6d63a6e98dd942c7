import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { WareObject } from '#data/parts/WareObject';
import type { Point } from '#engine/math';

/** One wanted thing, and where on the order's cell it is to arrive. */
export interface Wanted {
  readonly itemId: string;
  readonly position: Point;
}

/** Which thing comes from where: one for each wanted thing. */
export interface TakePlan {
  readonly fromBoard: readonly { readonly grid: GameBoardGrid; readonly wanted: Wanted }[];
  readonly fromWarehouse: readonly { readonly slot: WareObject; readonly wanted: Wanted }[];
}

/** The board gives first, the warehouse what it lacks. Nothing when a single thing is missing. */
export function planTake(
  wanted: readonly Wanted[],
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
    if (grid) fromBoard.push({ grid, wanted: thing });
    else if (slot) fromWarehouse.push({ slot, wanted: thing });
    else return undefined;
  }
  return { fromBoard, fromWarehouse };
}

function takeFirst<T>(list: T[], fits: (each: T) => boolean): T | undefined {
  const index = list.findIndex(fits);
  return index < 0 ? undefined : list.splice(index, 1)[0];
}
