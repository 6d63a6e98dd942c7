import type { GetType } from '#data/GetType';
import type { Point } from '#engine/math';
import type { BaseBoardData } from '../../data/BaseBoardData';
import type { BoardRules } from '../BoardRules';

/**
 * A board on which moves are made: the player's on the screen, or a bot's without a screen. The functions in this
 * folder make all changes to the save before they return.
 */
export interface BoardInPlay {
  readonly boardData: BaseBoardData;
  readonly rules: BoardRules;
  /** Adds an item to the received items. Called if the board has no empty cell for it. */
  addToReceivedItems(itemId: string, source: GetType): void;
  /** Converts board coordinates to world coordinates. */
  toWorld(point: Point): Point;
}
