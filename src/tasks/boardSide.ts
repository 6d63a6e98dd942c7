// Stand-in until the board floor has landed.

import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { ResourceType } from '#framework/ResourceDefine';

export interface GameBoardGrid {
  readonly isEmpty: boolean;
  readonly vector: Point;
  readonly item?: {
    readonly itemId: string | undefined;
    readonly isFrozen: boolean;
    readonly payload: { readonly balloon?: { readonly isLimit: boolean } };
  };
  clearItem(): void;
}
interface GameBoard {
  readonly boardGrids: readonly GameBoardGrid[];
  hasItemIdInBoard(id: string): boolean;
}
/**
 * The cast lets `curBoardType` hold undefined as well, so readers must allow for having no current
 * board.
 */
export const BoardController = {
  curBoardType: BoardType.MAIN as BoardType | undefined,
  currentStarResourceType: ResourceType.Star,
  inBoard: () => true,
};
export const ItemHelper = {
  isItemOrSameLineHigherItemUnlocked: (_id: string) => false,
};
export const mainBoard = (): GameBoard | undefined => undefined;
/**
 * Adds the item to the player's unclaimed items and not to a grid, so `_from` has no effect.
 * Without a `PlayerManager` instance, nothing is added.
 */
export function putOnMainBoard(itemId: string, _from: Point): void {
  PlayerManager.instance?.userData.unclaimedData.addItem(itemId, GetType.Task);
}
export function recycle(_row: object): void {}
export interface OrderBoard {
  indexForGrid(grid: GameBoardGrid): number;
  /**
   * Takes each wanted item as its own argument, so an array must be spread here, while
   * `flyWareItemToPos` takes the array itself.
   */
  getLegalItemsByInfo(...wanted: readonly { itemId: string; position: Point }[]): { validGrids: GameBoardGrid[] };
  flyGridToPos(pairs: readonly { vector: Point; position: Point }[], grids: readonly GameBoardGrid[]): Promise<unknown>;
  /**
   * Can return undefined instead of a promise: `await` accepts both, but chaining `.then` needs
   * `?.`.
   */
  takeLineItemsFromBoard(lines: readonly string[], to: Point): Promise<unknown> | undefined;
  flyWareItemToPos(wanted: readonly { itemId: string; position: Point }[]): void;
}
