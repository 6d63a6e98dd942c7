import type { GameBoardBubble } from '../data/GameBoardBubble';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import type { BaseMachineData } from '../machines/BaseMachineData';

/** A selected cell as the information bar gets it. */
export interface CellSelection {
  readonly isBubble: false;
  readonly item: BaseItem;
  /** The bar's timed action costs nothing this time. */
  readonly isFree: boolean;
  readonly boardGrid: GameBoardGrid;
}

/** A selected machine. */
export interface MachineSelection {
  readonly isBubble: false;
  readonly isMachine: true;
  /** What lies in its first cell: the machine as a thing. */
  readonly item: BaseItem;
  readonly machineData: BaseMachineData;
}

/** What the player has selected on the board. */
export type ItemDataProvider = CellSelection | GameBoardBubble | GameBoardGrid | MachineSelection;

/** The usable cell behind a selection; its item may have gone meanwhile. */
export function cellOf(provider: ItemDataProvider | undefined): GameBoardGrid | undefined {
  if (!provider || provider.isBubble || 'machineData' in provider) return undefined;
  const grid = 'boardGrid' in provider ? provider.boardGrid : provider;
  return grid.isItemValid && !grid.item?.isInvisible ? grid : undefined;
}
