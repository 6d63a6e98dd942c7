import type { Point } from '#engine/math';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BoardOrder } from '../orders';
import type { ItemDataProvider } from './ItemDataProvider';

/** The screen around a board, as the board's view needs it. */
export interface BoardHost {
  /** The board as the save holds it now; another cup or a restored save brings another one. */
  readonly boardData?: BaseBoardData | undefined;
  /** Flashes the buttons of the information bar. */
  btnFlash(seconds: number): Promise<void>;
  getRoseWorldPositon(): Point | undefined;
  checkCollectItems(): void;
  /** Where things fly for which the board has no room. */
  receiveWorldPositionForAnimation(): Point | undefined;
  onSelectDataProvider(provider: ItemDataProvider): void;
  onUnselectDataProvider(provider: ItemDataProvider): void;
  /** False when nothing has begun. */
  completeTask?(order: BoardOrder): boolean;
}
