import type { Point } from '#engine/math';
import type { ChildView } from '#framework/views/ChildView';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseMachineData } from '../machines/BaseMachineData';

/** The layer that shows the machines of a board. The event that has the machines implements it. */
export interface MachineLayer extends ChildView {
  refreshMachines(): void;
  /** Handles a tap. Returns false if there is no machine at this position. */
  onTouch(point: Point): boolean;
  /** Puts the dragged item of this cell into the machine at `point`. Returns false if that is not possible. */
  tryPut(grid: GameBoardGrid, point: Point): boolean;
  /** Puts finished dishes on the board, as long as it has empty cells. */
  takeDishes(): void;
  clearSelectMachine(): void;
  speedUp(machine: BaseMachineData): void;
  /** Puts the first ingredient back on the board. Returns false if that is not possible. */
  returnIngredient(machine: BaseMachineData): boolean;
}

/** The part of the information bar that shows a machine. */
export interface MachinePanel extends ChildView {
  showView(machine: BaseMachineData): void;
  hideView(): void;
}
