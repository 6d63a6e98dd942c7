import type { Point } from '#engine/math';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BoardOrder } from '../orders';
import type { ItemDataProvider } from './ItemDataProvider';

/** The page or window that contains a board. */
export interface BoardPage {
  /** The current board data. They can be replaced, for example when another save is loaded. */
  readonly boardData?: BaseBoardData | undefined;
  /** Flashes the buttons of the information bar. */
  btnFlash(seconds: number): Promise<void>;
  getRoseWorldPositon(): Point | undefined;
  checkCollectItems(): void;
  /** World coordinates of the button for received items. Items move there if the board is full. */
  receiveWorldPositionForAnimation(): Point | undefined;
  onSelectDataProvider(provider: ItemDataProvider): void;
  onUnselectDataProvider(provider: ItemDataProvider): void;
  /** Starts to hand in an order. Returns false if this is not possible now. */
  completeTask?(order: BoardOrder): boolean;
}
