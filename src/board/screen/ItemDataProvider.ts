import type { GameBoardBubble } from '../data/GameBoardBubble';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import type { BaseMachineData } from '../machines/BaseMachineData';

/** A selected cell, for the information bar. */
export interface CellSelection {
  readonly isBubble: false;
  readonly item: BaseItem;
  /** True if a tutorial makes the next action free. */
  readonly isFree: boolean;
  readonly boardGrid: GameBoardGrid;
}

/** A selected machine, for the information bar. */
export interface MachineSelection {
  readonly isBubble: false;
  readonly isMachine: true;
  /** The item that represents the machine on the board. */
  readonly item: BaseItem;
  readonly machineData: BaseMachineData;
}

/** What the player has selected on the board. */
export type ItemDataProvider = CellSelection | GameBoardBubble | GameBoardGrid | MachineSelection;

/**
 * Returns the selected cell. undefined if its item is gone or hidden by a box, or if a bubble or a machine is selected.
 */
export function getSelectedCell(provider: ItemDataProvider | undefined): GameBoardGrid | undefined {
  if (!provider || provider.isBubble || 'machineData' in provider) return undefined;
  const grid = 'boardGrid' in provider ? provider.boardGrid : provider;
  return grid.isItemValid && !grid.item?.isInvisible ? grid : undefined;
}
