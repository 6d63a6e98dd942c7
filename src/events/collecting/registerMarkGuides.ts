import { board, isNew, pointAtCell } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import type { CollectingController } from './CollectingController';

type NameAndStep = readonly [name: string, step: string];

/**
 * Registers the tutorials about marks, points and frenzies. The last argument has the name of each tutorial, and the id
 * of its first step in the table "guides".
 */
export function registerMarkGuides(
  rules: () => CollectingController | undefined,
  [appear, collect, frenzy]: readonly [appear: NameAndStep, collect: NameAndStep, frenzy: NameAndStep],
): void {
  const findMarkedCell = () => {
    const grids = board()?.gameBoard.boardGrids ?? [];
    return grids.find(({ item }) => rules()?.markOn(item) && !item?.isFrozen);
  };
  registerGuide(...appear, (name) => isNew(name) && pointAtCell(appear[1], findMarkedCell()));
  registerGuide(...collect, (name) => isNew(name) && board() !== undefined);
  registerGuide(...frenzy, (name) => isNew(name) && board() !== undefined);
}
