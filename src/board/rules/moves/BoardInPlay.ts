import type { GetType } from '#data/GetType';
import type { Point } from '#engine/math';
import type { BaseBoardData } from '../../data/BaseBoardData';
import type { BoardRules } from '../BoardRules';

/**
 * A board that whole moves are made on: the player's on his screen, or a bot's without one. A move is in the save with all
 * that comes of it before its function returns.
 */
export interface BoardInPlay {
  readonly boardData: BaseBoardData;
  readonly rules: BoardRules;
  /** There is no room: it waits for the player. */
  addToReceivedItems(itemId: string, source: GetType): void;
  /** Where events see what happens there. */
  toWorld(point: Point): Point;
}
