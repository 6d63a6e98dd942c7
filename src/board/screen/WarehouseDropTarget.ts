/*
 * Moves a dragged item from its cell into the warehouse. `isUnder()` tests the position and
 * `canStore()` asks without changing anything, while `tryStore()` does the move and may show the
 * player why it is refused. The board type is checked only in `isUnder()`, so a caller has to ask
 * it before storing.
 */
import type { Point } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { TipsManager } from '#framework/views/TipsManager';
import { reasonToStayOnBoard } from '../boardMoments';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { GridChangeSource } from '../items/ItemDefine';
import type { GameBoardView } from './GameBoardView';

/**
 * Looked up anew at each use. Without a controller, the methods below answer false or undefined.
 */
const warehouse = () => Entry.getController('WareHouseViewController');

/** Stores items that are dropped on the warehouse's button. Works only on the main board. */
export class WarehouseDropTarget {
  constructor(private readonly board: GameBoardView) {}

  /** World coordinates of the button's centre. */
  get center(): Point | undefined {
    return warehouse()?.entryRect().center;
  }

  isUnder(point: Point): boolean {
    const { board } = this;
    if (board.boardData.boardType !== BoardType.MAIN) return false;
    return warehouse()?.worldPosInEntryRect(board.toWorld(point)) ?? false;
  }

  canStore({ item }: GameBoardGrid): boolean {
    return item !== undefined && !reasonToStayOnBoard.ask(item) && (warehouse()?.canAddItem(item) ?? false);
  }

  tryStore(grid: GameBoardGrid): boolean {
    const { board } = this;
    const { item } = grid;
    if (!item || !grid.isItemValid) return false;
    const refusal = reasonToStayOnBoard.ask(item);
    if (refusal) TipsManager.instance?.show(refusal);
    // A refusal skips `addItem()`. The cell is cleared only after `addItem()` succeeds, so a
    // rejected item stays on the board.
    if (refusal || !warehouse()?.addItem(item)) return false;
    const { animation, item: items } = board.layers;
    // If the button's centre is unknown, the animations aim at the item's own cell.
    const position = board.convertWorldPositionToLocal(this.center ?? board.toWorld(grid.center));
    animation.showItem2HouseAnim(position);
    playSound(AudioPath.ITEM_STORED);
    board.orders.clearItemAtVector(grid.vector);
    void animation.playDragItemViewScaleToPosition(position);
    items.itemAt(grid.vector)?.show();
    board.onGridChange(GridChangeSource.WAREHOUSE);
    return true;
  }
}
