/*
 * Carries out what the player chooses for the current selection: sell, consume, use, unlock or
 * speed up. The methods resolve the selection with `getSelectedCell()` and stop when it gives no
 * cell or an item of the wrong kind; only `unlock()` goes on to handle a bubble. The class keeps
 * no state besides the board, whose layers, orders, productions and merges do the work.
 */
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { itemSold, LeaveReason } from '../boardMoments';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { GridChangeSource, ItemState } from '../items/ItemDefine';
import { ItemHelper } from '../items/ItemHelper';
import { ProduceItem } from '../items/ProduceItem';
import { BoardController } from '../registry/BoardController';
import { gainResource } from '../rules/moves/gainResource';
import { addToCollectionBook } from '../rules/moves/placeItem';
import type { GameBoardView } from './GameBoardView';
import { getSelectedCell, type ItemDataProvider } from './ItemDataProvider';

/** Runs the actions of the information bar on the selected item. Nothing happens if the item is gone. */
export class SelectionActions {
  constructor(private readonly board: GameBoardView) {}

  /**
   * The item is read once at the start, because `itemSold` still needs it after the cell is
   * cleared. The animation and the leaving report come before the clearing, while the item is
   * still in its cell.
   */
  sell(provider: ItemDataProvider): void {
    const grid = getSelectedCell(provider);
    const item = grid?.item;
    if (!grid || !item?.itemConfig) return;
    const { board } = this;
    const { sellPrice } = item.itemConfig;
    // An item with price 0 can be sold too: it leaves the board, but no stars are gained.
    if (sellPrice > 0) {
      const stars = { type: BoardController.currentStarResourceType, count: sellPrice };
      gainResource(stars, 'sale', board.toWorld(grid.center));
    }
    const view = board.layers.item.itemAt(grid.vector);
    if (view) board.layers.animation.playItemViewGoneAnimation(view);
    playSound(AudioPath.ITEM_GONE);
    board.marks.reportLeaving([{ item, grid }], LeaveReason.Sold, grid.center);
    item.stopPlaying();
    board.orders.clearItemAtVector(grid.vector);
    itemSold.emit(item, board.boardData.boardType);
    board.productions.tryAutoProduceAtGrids(grid);
    board.onGridChange(GridChangeSource.SALE);
  }

  consume(provider: ItemDataProvider): void {
    const grid = getSelectedCell(provider);
    if (grid?.isConsume) this.board.productions.consumeItem(grid);
  }

  useResource(provider: ItemDataProvider): void {
    const grid = getSelectedCell(provider);
    if (grid?.isResource) this.board.productions.produce(grid);
  }

  unlock(provider: ItemDataProvider): void {
    const grid = getSelectedCell(provider);
    // A selected bubble ends up here, since `getSelectedCell()` gives undefined for it.
    if (!grid?.item) {
      if (provider.isBubble && provider.isItemValid) provider.unlock();
      return;
    }
    const { board } = this;
    const { item } = grid;
    // Must run before the state is set to `Normal` below, or the check would hold for every box
    // item. A box item in another state only becomes `Normal` in the first call; a second call
    // then gets past this check.
    if (item instanceof BoxProduceItem && item.state === ItemState.Normal) board.productions.unlockBoxProduceItem(grid);
    item.state = ItemState.Normal;
    ItemHelper.handleMergeItemInitialState(item);
    board.refreshGridItems(grid.vector);
    board.refreshGridDisplay(grid.vector);
    board.orders.refreshTasks();
    addToCollectionBook(item.itemId);
    board.merges.uncoverNeighbours(grid);
  }

  speedUp(provider: ItemDataProvider, seconds?: number): void {
    const grid = getSelectedCell(provider);
    if (!(grid?.item instanceof ProduceItem)) return;
    // Without `seconds`, the item's whole `currentCdTime` is passed. Because of `??`, an explicit
    // 0 stays 0.
    grid.item.speedUp(seconds ?? grid.item.currentCdTime);
    unsentPlay.recordAction();
    // Only box items sync at once; for other items the action is just recorded.
    if (grid.item instanceof BoxProduceItem) PlayerManager.sync();
    this.board.layers.prompt.refreshPromptAt(grid.vector);
    this.board.layers.animation.showSpeedUpAnimationAtVector(grid.vector);
  }
}
