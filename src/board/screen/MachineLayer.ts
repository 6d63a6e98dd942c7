import type { Point } from '#engine/math';
import type { ChildView } from '#framework/views/ChildView';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseMachineData } from '../machines/BaseMachineData';

/** The machines on a board, as the board needs them; they come with the event that has such a board. */
export interface MachineLayer extends ChildView {
  /** Shows the machines of the board's data; the save may hold others by now. */
  refreshMachines(): void;
  /** A tap; false where no machine stands. */
  onTouch(point: Point): boolean;
  /** The thing of a cell is dropped; false when it lies where it lay. */
  tryPut(grid: GameBoardGrid, point: Point): boolean;
  /** Finished dishes come out, as long as there is room. */
  takeDishes(): void;
  clearSelectMachine(): void;
  speedUp(machine: BaseMachineData): void;
  /** The first ingredient comes back to the board; false when it has no room. */
  returnIngredient(machine: BaseMachineData): boolean;
}

/** The bar below the board speaks of a machine in its own way. */
export interface MachinePanel extends ChildView {
  showView(machine: BaseMachineData): void;
  hideView(): void;
}
