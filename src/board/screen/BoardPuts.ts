import { startGuide } from '#common/guides';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { GetType } from '#data/enums/GetType';
import { type Point, ZERO } from '#engine/math';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { itemLanded } from '../boardMoments';
import { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { BoardPutResult, type ExtraBornType } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';
import { newItem } from '../items/newItem';
import { placeItem } from '../rules/moves/placeItem';
import { PutResult } from '../rules/PutResult';
import { ItemView } from '../view/items/ItemView';
import type { GameBoardView } from './GameBoardView';

export interface PutOptions {
  /** Why the player got the item. Used only if the item is added to the received items. */
  readonly getSource?: GetType;
  /** Set if the item is an extra item of a production. */
  readonly extraBornType?: ExtraBornType;
  /** True if the item is the second new item of a merge. */
  readonly blast?: boolean;
  /** The animation starts when this promise has resolved. The item itself is placed before that. */
  readonly after?: Promise<unknown>;
}

/** An item to put on the board. Its animation starts at `x` and `y`, in world coordinates. */
export interface PutRequest extends Point {
  readonly item?: BaseItem;
  readonly itemId?: string | undefined;
  /** True if nothing happens when the board is full. By default, the item is then added to the received items. */
  readonly manual?: boolean;
  readonly after?: PutOptions['after'];
}

/** Puts items on the board, and animates them. */
export class BoardPuts {
  constructor(private readonly board: GameBoardView) {}

  putItemInBoardManually(item: BaseItem, from: GameBoardGrid | Point): PutResult {
    return this.board.gameBoard.isFull ? PutResult.failureBecauseOfBoardFull : this.putItemInBoard(item, from);
  }

  putItemInBoardInsteadOfEvent(request: PutRequest, source = GetType.Board): PutResult {
    const item = request.item ?? newItem(request.itemId);
    const from = this.board.convertWorldPositionToLocal(request);
    if (item && request.manual) return this.putItemInBoardManually(item, from);
    return this.putNew(item, from, { getSource: source, ...(request.after && { after: request.after }) });
  }

  /**
   * Creates an item, and puts it on the board or in the received items. `from` is a cell, or a position in board
   * coordinates.
   */
  putItemInBoardById(itemId: string, from: GameBoardGrid | Point, options?: PutOptions): PutResult {
    return this.putNew(newItem(itemId), from, options);
  }

  putSealedItemInBoardById(itemId: string, from: GameBoardGrid | Point, options?: PutOptions): PutResult {
    const item = ItemFactory.canCreate(itemId) ? ItemFactory.createItem(itemId) : undefined;
    item?.transformToSealed();
    return this.putNew(item, from, options);
  }

  /** Puts an item on an empty cell near `from`. If the board is full, adds it to the received items. */
  putItemInBoard(item: BaseItem, from: GameBoardGrid | Point, options: PutOptions = {}): PutResult {
    const put = placeItem(this.board, item, from, options.getSource);
    this.show(put, from, options);
    return put;
  }

  /** Animates an item that is already on the board or in the received items. */
  show({ item, putGrid, result }: PutResult, from: GameBoardGrid | Point, options: PutOptions = {}): void {
    if (!item) return;
    if (result === BoardPutResult.PlaceInReceiveArea) {
      this.showReceived(item, from, options);
      return;
    }
    const isGrid = from instanceof GameBoardGrid;
    if (isGrid) this.board.refreshGridItems(from.vector);
    if (putGrid) void this.animateToCell(isGrid ? from.center : from, item, putGrid, options);
    startGuide('checkForceWareHouseGuide');
  }

  /**
   * Moves a copy of an item to `to`, a position in world coordinates. `from` is a cell, or a position in board
   * coordinates.
   */
  async animateCopy(item: BaseItem, from: GameBoardGrid | Point, to: Point): Promise<void> {
    const { board } = this;
    const end = board.convertWorldPositionToLocal(to);
    await board.layers.animation.playItemViewAnimationToPosition(this.createCopy(item), from, end);
  }

  /** Like `putItemInBoard()`, but returns a failure if `item` is undefined. */
  private putNew(item: BaseItem | undefined, from: GameBoardGrid | Point, options?: PutOptions): PutResult {
    return item ? this.putItemInBoard(item, from, options) : PutResult.failure(BoardPutResult.NoSuitableBoardGrid);
  }

  private showReceived(item: BaseItem, from: GameBoardGrid | Point, { after }: PutOptions): void {
    const show = () => {
      if (!this.board.isValid()) return;
      const start = from instanceof GameBoardGrid ? from.center : from;
      void this.animateCopy(item, start, this.board.boardPage?.receiveWorldPositionForAnimation() ?? ZERO);
      dispatchUnclaimedChange();
    };
    if (after) void after.then(show);
    else show();
  }

  private createCopy(item: BaseItem): ItemView {
    const grid = new GameBoardGrid();
    grid.item = item;
    const view = new ItemView(this.board.layers.animation);
    view.boardGrid = grid;
    view.bindNode(this.board.createNode('game_board_item'));
    return view;
  }

  private async animateToCell(from: Point, item: BaseItem, grid: GameBoardGrid, options: PutOptions): Promise<void> {
    const { board } = this;
    const { extraBornType, blast, after } = options;
    const { animation, item: items } = board.layers;
    const view = items.itemAt(grid.vector);
    view?.hide();
    board.refreshGridItems(grid.vector);
    if (after) {
      board.cells.temporaryHide(grid.vector);
      grid.isAnimating = true;
      await after;
      grid.isAnimating = false;
      if (!board.isValid()) return;
    }
    const copy = this.createCopy(item);
    copy.boardGrid = grid;
    try {
      await animation.playPutItemViewInBoardGridAnimation(copy, from, grid);
    } catch (reason) {
      copy.destroy();
      Logger.info('Play put item view animation failure: ', reason);
    }
    if (!board.isValid()) return;
    if (!animation.isBoardGridItemDragging(grid)) view?.showContentThenDoTinyScale();
    board.refreshGridDisplay(grid.vector);
    if (extraBornType) {
      animation.showExtraBornAnimationAtVector(grid.vector, extraBornType);
      playSound(AudioPath.BUFF_CLAIM);
    } else if (blast) {
      animation.playMergeBlastAnimationAtVector(grid.vector);
      playSound(AudioPath.BLAST);
    } else animation.showBornAnimationAtVector(grid.vector);
    board.orders.refreshTasks();
    board.productions.tryAutoProduceAtGrids(grid);
    itemLanded.emit(item, board.boardData.boardType);
  }
}
