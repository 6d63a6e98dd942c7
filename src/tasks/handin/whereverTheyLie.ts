import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { TakePlan } from './planTake';

/**
 * Remembers the very things of a plan. A finger that held one may lay it elsewhere before they are taken: they are then
 * taken from there, and what lies in their old cells stays.
 */
export function whereverTheyLie(plan: TakePlan): (grids: readonly GameBoardGrid[]) => TakePlan {
  const things = plan.fromBoard.map(({ grid, wanted }) => ({ item: grid.item, wanted }));
  return (grids) => ({
    ...plan,
    fromBoard: things.flatMap(({ item, wanted }) => {
      const grid = grids.find((each) => each.item === item);
      return grid ? [{ grid, wanted }] : [];
    }),
  });
}
