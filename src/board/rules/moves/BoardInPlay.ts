import type { GetType } from '#data/enums/GetType';
import type { Point } from '#engine/math';
import type { BaseBoardData } from '../../data/BaseBoardData';
import type { BoardRules } from '../BoardRules';

/**
 * A board for the functions in this folder, with or without a view. These functions make all changes to the save before
 * they return.
 */
export interface BoardInPlay {
  readonly boardData: BaseBoardData;
  readonly rules: BoardRules;
  /** Adds an item to the received items. Called if the board has no empty cell for it. */
  addToReceivedItems(itemId: string, source: GetType): void;
  /** Converts board coordinates to world coordinates. */
  toWorld(point: Point): Point;
}
