/*
 * Turns a tap on a board item into a change of the board data, followed by its animation. The
 * touch rules or a caller supply a `BornResult`; `show()` and `showForGuide()` pass it to
 * `apply()`, which changes the data through `applyResult()` before it animates anything. Results
 * from `show()` are also counted if they succeed, while those of tutorials and automatic producers
 * are not. All methods share one `GameBoardView`, which holds the rules, the cells and the layers
 * that draw them.
 */
import { guideManager, startGuide } from '#common/guides';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { TipsManager } from '#framework/views/TipsManager';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { confirmItemUse } from '../boardMoments';
import { CustomBoxType, NORMAL_CHEST } from '../chest/CustomBoxDescViewController';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { CustomBoxItem } from '../items/CustomBoxItem';
import { GridChangeSource } from '../items/ItemDefine';
import { MainCardBoxProduceItem } from '../items/MainCardBoxProduceItem';
import { MatchCardBoxProduceItem } from '../items/MatchCardBoxProduceItem';
import { ProduceItem } from '../items/ProduceItem';
import { ResourceItem } from '../items/ResourceItem';
import { BornResult } from '../rules/BornResult';
import { applyProduction, countProduction } from '../rules/moves/applyProduction';
import { ProcessorsDispatcher } from '../rules/processors/ProcessorsDispatcher';
import type { GameBoardView } from './GameBoardView';
import { cardLevel, showBornFailureTips } from './productionMessages';

/**
 * Looks the controller up at each call instead of keeping it. It can be undefined, so callers use
 * `?.`.
 */
const cards = () => Entry.getController('CardController');

/** Handles taps on producers, boxes and resources, and animates what they give. */
export class BoardProductions {
  constructor(private readonly board: GameBoardView) {}

  produce(grid: GameBoardGrid): void {
    this.show(this.board.rules.touch.boardGridItemBorn(grid));
  }

  /**
   * Applies the result of a production, and animates it. If `after` is given, new items start to move when that promise
   * has resolved.
   */
  show(result: BornResult, after?: Promise<unknown>): void {
    // Without `bornGrid` there is no cell to change, so the result is dropped. A failed production
    // also ends here, after `apply()` has shown the failure, so only successes are counted.
    const { bornGrid: grid } = result;
    if (!grid || !this.apply(result, grid, after)) return;
    countProduction(this.board, result);
    this.guideEmptyProducer(grid);
  }

  /** Applies and animates a result that a tutorial has created. */
  showForGuide(result: BornResult): void {
    if (result.bornGrid) this.apply(result, result.bornGrid);
  }

  /** Applies a result and animates it. Returns false if the production failed. */
  private apply(result: BornResult, grid: GameBoardGrid, after?: Promise<unknown>): boolean {
    const { board } = this;
    // The data changes before anything is animated, so the next touch already meets the new state
    // of the board.
    this.applyResult(result, grid);
    if (!result.isSuccess) {
      this.showFailure(result, grid);
      return false;
    }
    // Not awaited: the sound and the new items don't wait until the changed item has been redrawn.
    if (result.updateGrid) void this.animateChangedItem(grid);
    if (result.resourceInfo) this.tryAutoProduceAtGrids(grid);
    // `openCardBox()` sets both ids, after the server has granted the card.
    if (result.cardId && result.cardBoxId) cards()?.takeCard(result.cardId, result.cardBoxId);
    // With a new item, `BoardPuts.show()` refreshes the source cell if it is given one. Without a
    // new item the refresh has to happen here.
    if (result.bornItem) PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    else board.refreshGridItems(grid.vector);
    board.refreshGridDisplay(grid.vector);
    this.showPlaced(result, after);
    playSound(result.audio || AudioPath.SFX_BUTTONPRESS);
    return true;
  }

  /**
   * Lets the player choose the content of a chest. If `hasShow` is set, the window opens directly;
   * otherwise the opening animation runs first and receives `applyChoice`.
   */
  openBoxChooseView(grid: GameBoardGrid): void {
    const { item } = grid;
    if (!(item instanceof CustomBoxItem) || item.isFrozen) return;
    const dialog = Entry.getController('CustomBoxViewController');
    if (!dialog) return;
    // Ignores the choice if the board was replaced meanwhile, for example by another save.
    const applyChoice = (result: BornResult, closed: Promise<unknown>) => {
      // Compares the cell objects, not their coordinates: a replaced board has a cell at the same
      // place, but it is another object.
      if (this.board.gameBoard.gridAt(grid.vector) === grid) this.show(result, closed);
    };
    if (item.hasShow) {
      // The chest must not be dragged until its window has closed.
      grid.isAnimating = true;
      // The callback reads `closed`, which is set only when `chooseFromItem()` has returned. A
      // choice reported before that would throw.
      const closed = dialog.chooseFromItem(grid, (result) => applyChoice(result, closed));
      void closed.then((hasChosen) => {
        grid.isAnimating = false;
        // A cancelled choice changes no data, so it skips `apply()` and goes straight to the
        // failure display.
        if (!hasChosen) this.showFailure(BornResult.failure().setDescription('Cancel choose!'), grid);
      });
      return;
    }
    playSound(AudioPath.OPEN_BOX);
    const { animation, item: items } = this.board.layers;
    // The opening animation is drawn at the same cell, so the item's own picture is hidden.
    items.itemAt(grid.vector)?.hide();
    const kind = item.itemId === NORMAL_CHEST ? CustomBoxType.NORMAL : CustomBoxType.RARE;
    animation.showCustomboxOpenAnim(grid.vector, applyChoice, kind);
  }

  /** Requests a card from the server, and uses up the box if a card was granted. */
  async openCardBox(grid: GameBoardGrid): Promise<void> {
    const { item } = grid;
    const isBox = item instanceof MainCardBoxProduceItem || item instanceof MatchCardBoxProduceItem;
    if (!isBox || item.isFrozen) return;
    const collection = cards();
    if (!collection?.levelOk) {
      TipsManager.instance?.show('function_need_upgrade', [cardLevel()]);
      return;
    }
    // Only match card boxes depend on a season; main card boxes pass this check at once.
    const hasSeason = !(item instanceof MatchCardBoxProduceItem) || collection.cardActivityValid;
    if (!item.canProduce || !hasSeason) {
      // No card is requested here. The dispatcher's result goes through `show()`, so a failure
      // gets its usual tip.
      this.show(ProcessorsDispatcher.itemBorn(item).setBornGrid(grid));
      return;
    }
    const { boxId } = item;
    const { boardData } = this.board;
    // The player can move the box or leave the board during this request, so `grid` may be
    // outdated afterwards.
    const cardId = await collection.takeCardFromCardBox(boxId, boardData.boardType, this.board.indexForGrid(grid));
    if (!cardId) return;
    // Searches by the identity of the item, because the box may now be in another cell.
    const currentGrid = boardData.gameBoard.boardGrids.find((each) => each.item === item);
    const production = ProcessorsDispatcher.itemBorn(item);
    // The player already has the card, so the box is used up even if the season has just ended.
    const result = production.isSuccess ? production : BornResult.success.setDisappear(true);
    // If the box has left the board meanwhile, its old cell must not be emptied.
    if (!currentGrid) result.setDisappear(false);
    this.show(
      result
        .setBornGrid(currentGrid ?? grid)
        .setCardId(cardId)
        .setCardBoxId(boxId),
    );
  }

  /**
   * `ask()` gives a function that receives the production as a callback. If it gives none, the
   * item is not used.
   */
  confirmUse(grid: GameBoardGrid): void {
    if (grid.item instanceof ResourceItem) confirmItemUse.ask(grid.item)?.(() => this.produce(grid));
  }

  consumeItem(grid: GameBoardGrid): void {
    // Read before `show()`, which makes the item disappear from the cell.
    const itemId = grid.item?.itemId;
    Logger.info(`consumeItem ${itemId}`);
    this.show(BornResult.success.setDisappear(true).setBornGrid(grid));
    Entry.getController('ClickSandClockViewController')?.checkUserItemView(itemId ?? '');
  }

  /** Starts to unlock a box, unless another box is being unlocked on the board or in the warehouse. */
  unlockBoxProduceItem(grid: GameBoardGrid): void {
    const { board } = this;
    const { item } = grid;
    if (!(item instanceof BoxProduceItem)) return;
    const openingGrid = board.gameBoard.tryGetBoxBeingUnlock;
    if (openingGrid) {
      TipsManager.instance?.show('tishi_opening2');
      board.layers.item.itemAt(openingGrid.vector)?.promptJumpTwice(0.5);
    } else if (board.hasBoxBeingUnlockInWare) TipsManager.instance?.show('tishi_opening3');
    else {
      item.unlock();
      // A tap that unlocks a box arrives as a failed result, which `show()` doesn't count, so the
      // action is recorded here.
      unsentPlay.recordAction();
      PlayerManager.sync();
      Entry.getController('SubscribeViewController')?.tryShowView(['boxRemind']);
    }
    board.refreshGridDisplay(grid.vector);
  }

  /** Lets automatic producers near these cells give items, and moves finished dishes out of the machines. */
  tryAutoProduceAtGrids(...grids: readonly GameBoardGrid[]): void {
    const { board } = this;
    const { autoProduce } = board.rules;
    // Runs before the checks below, so finished dishes leave the machines even if no producer can
    // give anything.
    board.layers.machine?.takeDishes();
    if (!board.isInPlay || !autoProduce.predictAutoProduceResult(...grids)) return;
    const producers = autoProduce.tryAutoProduce(grids, (results) => {
      for (const result of results) this.showAutoProduction(result);
    });
    board.refreshGridDisplay(...producers.map(({ vector }) => vector));
  }

  /**
   * Like `apply()`, but without sound, vibration, counting or failure tips.
   */
  private showAutoProduction(result: BornResult): void {
    const { bornGrid: grid } = result;
    if (!result.isSuccess || !grid) return;
    this.applyResult(result, grid);
    this.board.refreshGridItems(grid.vector);
    this.showPlaced(result);
    const { animation } = this.board.layers;
    // The production may have used up a producer that the player is dragging. Its dragged picture
    // must then go too.
    if (!grid.isItemValid && animation.isBoardGridItemDragging(grid)) animation.destroyDragItemViewAnimation();
  }

  /**
   * Changes the data. If an item disappears, the change runs as a callback of `clearAndUpdate()`,
   * and the board is told about it afterwards.
   */
  private applyResult(result: BornResult, grid: GameBoardGrid): void {
    const { board } = this;
    const changeBoard = () => applyProduction(board, result);
    if (!result.disappear || !grid.isItemValid) {
      changeBoard();
      return;
    }
    const view = board.layers.item.itemAt(grid.vector);
    const replacement = result.legacyItem ?? result.chooseItem;
    // An item that is replaced in its cell gets no disappearing animation.
    if (view && !replacement) board.layers.animation.playItemViewDisappearAnimation(view);
    board.orders.clearAndUpdate(grid, changeBoard);
    board.onGridChange(GridChangeSource.DISAPPEAR);
  }

  private showPlaced({ placedItems }: BornResult, after?: Promise<unknown>): void {
    for (const { put, from, extraBornType } of placedItems) {
      // The items were placed by `applyProduction()`, so they are only animated here. The spreads
      // leave out options that are not set.
      this.board.puts.show(put, from, { ...(extraBornType && { extraBornType }), ...(after && { after }) });
    }
  }

  private showFailure(result: BornResult, grid: GameBoardGrid): void {
    Logger.debug(`Born item failure: ${result.description}`);
    // Here the failure means that the box must be unlocked first. That starts now, and no failure
    // tip appears.
    if (result.unlockBox) {
      this.unlockBoxProduceItem(grid);
      this.board.boardPage?.onSelectDataProvider(grid);
    }
    this.board.refreshGridDisplay(grid.vector);
    if (!result.unlockBox) void showBornFailureTips(result.actionResult, this.board.boardPage);
  }

  /** Reloads and animates the item, because it may have turned into another one. */
  private async animateChangedItem(grid: GameBoardGrid): Promise<void> {
    const view = this.board.layers.item.itemAt(grid.vector);
    // Each step waits for the previous one, so the picture changes while the old one is hidden.
    await view?.playMergeHideAnimation();
    await view?.reload();
    await view?.playMergeShowAnimation();
  }

  /**
   * Offers at most one tutorial when a producer has just run out; the one for speeding up goes
   * first.
   */
  private guideEmptyProducer(grid: GameBoardGrid): void {
    if (!(grid.item instanceof ProduceItem) || grid.item.canProduce) return;
    const { board } = this;
    if (guideManager()?.isCheckerSatisfied('ProduceItemSpeedUpChecker')) {
      board.selection.select(grid, true);
      startGuide('checkProduceItemSpeedUpGuide');
      return;
    }
    const clock = Entry.getController('ClickSandClockViewController');
    if (board.selection.grid && !board.isBoardFull && clock?.checkGuidCondition(grid.item.itemId ?? ''))
      startGuide('checkSankClockGuide');
  }
}
