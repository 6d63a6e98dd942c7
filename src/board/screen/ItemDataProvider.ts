import type { GameBoardBubble } from '../data/GameBoardBubble';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';

/** A selected cell as the information bar gets it. */
export interface CellSelection {
  readonly isBubble: false;
  readonly item: BaseItem;
  /** The bar's timed action costs nothing this time. */
  readonly isFree: boolean;
  readonly boardGrid: GameBoardGrid;
}

/** What the player has selected on the board. */
export type ItemDataProvider = CellSelection | GameBoardBubble | GameBoardGrid;

/** The usable cell behind a selection; its item may have gone meanwhile. */
export function cellOf(provider: ItemDataProvider | undefined): GameBoardGrid | undefined {
  if (!provider || provider.isBubble) return undefined;
  const grid = 'boardGrid' in provider ? provider.boardGrid : provider;
  return grid.isItemValid && !grid.item?.isInvisible ? grid : undefined;
}
