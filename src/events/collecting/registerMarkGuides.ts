import { board, isNew, pointAtCell } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import type { CollectingController } from './CollectingController';

/**
 * Registers the tutorials for the first mark, the first points and the first frenzy. The last argument has their ids in
 * the table "guides".
 */
export function registerMarkGuides(
  name: 'Balloon' | 'ButterFly',
  rules: () => CollectingController | undefined,
  [appear, collect, frenzy]: readonly [appear: string, collect: string, frenzy: string],
): void {
  const marked = () => {
    const grids = board()?.gameBoard.boardGrids ?? [];
    return grids.find(({ item }) => rules()?.markOn(item) && !item?.isFrozen);
  };
  registerGuide(`${name}AppearChecker`, appear, (guide) => isNew(guide) && pointAtCell(appear, marked()));
  registerGuide(`${name}CollectChecker`, collect, (guide) => isNew(guide) && board() !== undefined);
  registerGuide(`${name}BingeChecker`, frenzy, (guide) => isNew(guide) && board() !== undefined);
}
