/*
 * Carries a drag from the first touch to the rules that change the board and the animations that
 * show the change. The start remembers the picked item and the earlier selection, moves preview
 * the result, and one of several endings finishes the drag. For a drop on a cell, the rules
 * predict a DragResult from the two cells, and drop() passes it to a handler that changes the data
 * before it animates the landing. A normal end tries the warehouse and the machine before the
 * cells. Whatever cannot be carried out goes back to its cell through reset().
 */
import type { Point } from '#engine/math';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { DragResult } from '../items/ItemDefine';
import { mergeItems } from '../rules/moves/mergeItems';
import { processItem } from '../rules/moves/processItem';
import type { PutResult } from '../rules/PutResult';
import { SlippedTap } from '../view/input/SlippedTap';
import type { GameBoardView } from './GameBoardView';
import { WarehouseDropTarget } from './WarehouseDropTarget';

/**
 * Results that make showPartners darken or mark the board with the mask for props. A plain merge
 * is not among them, so an ordinary item only makes its partners jump.
 */
const PROP_RESULTS: ReadonlySet<DragResult> = new Set([DragResult.Universal, DragResult.Slice, DragResult.Boost]);

/** Handles drags of items and bubbles, and what happens when they are dropped. */
export class BoardDrags {
  /**
   * Answers whether a point is over the warehouse button and whether an item can be stored there.
   */
  private readonly warehouseTarget: WarehouseDropTarget;
  /** The dragged item. Remembered, because its cell can contain another item when the drag ends. */
  private heldItem: BaseItem | undefined;
  /**
   * Started in start() and asked in endAsTap(), so both must belong to the same touch.
   */
  private readonly slippedTap = new SlippedTap();
  /**
   * The cell that was selected before the drag. It is selected again if the drag turns out to be a tap on this cell.
   */
  private selectedAtStart: GameBoardGrid | undefined;

  constructor(private readonly board: GameBoardView) {
    this.warehouseTarget = new WarehouseDropTarget(board);
  }

  /**
   * Bubbles are tested before cells, so a bubble that covers an item is the one that gets dragged.
   * Timers and a running merge chain are stopped even if nothing turns out to be draggable.
   */
  start(point: Point): void {
    const { board } = this;
    this.slippedTap.begin();
    // Must be read before the selection is reset further down, or endAsTap could not restore it.
    this.selectedAtStart = board.selection.grid;
    board.mergeChain.stop();
    board.prompts.cancel();
    const { bubble, animation } = board.layers;
    const bubbleView = bubble.hitTest(point);
    if (bubbleView) {
      bubble.onDragBubble(bubbleView, point);
      return;
    }
    const grid = board.gameBoard.touchTest(point);
    const view = grid && board.layers.item.itemAt(grid.vector);
    // A frozen item answers the touch with its locked animation, and then isDraggable refuses it
    // on the next line.
    if (grid?.item?.isFrozen) board.layers.cover.coverAt(grid.vector)?.playLockedAnimation();
    if (!view || !this.isDraggable(grid)) return;
    // Tries to finish an item's landing so that it can be picked up again at once. If the cell is
    // still animating afterwards, the drag does not start.
    animation.landAt(grid);
    if (animation.isBoardGridItemAnimating(grid)) return;
    animation.onDragItemStart(view, point);
    // Kept by reference, so end() can tell this item from another one that has since taken its
    // cell.
    this.heldItem = grid.item;
    playSound(AudioPath.CHOOSE);
    board.selection.reset();
    // The cover, marks and effects belong to the cell and would otherwise stay behind while the
    // item moves.
    board.cells.temporaryHide(grid.vector);
    this.showPartners(grid);
  }

  move(start: Point, current: Point): void {
    const { board } = this;
    const { bubble, animation } = board.layers;
    // Stops here if a bubble is being dragged, or if no item is.
    if (bubble.onDragBubbleMove(current) || !animation.onDragItemMove(current)) return;
    const from = board.gameBoard.touchTest(start);
    const to = board.gameBoard.touchTest(current);
    const result = board.rules.drag.predictDragResult(from, to);
    // A merge or a universal prop highlights the target cell. Other results, such as a swap, fall
    // through to the warehouse test, and if that fails too, the highlight is hidden.
    if (to && (result === DragResult.Merge || result === DragResult.Universal)) {
      animation.showMergePromptAnimationAtVector(to.vector);
    } else if (from && this.warehouseTarget.isUnder(current) && this.warehouseTarget.canStore(from)) {
      const { center } = this.warehouseTarget;
      if (center) animation.showMergePromptAnimationAtPosition(center);
    } else animation.hideMergePromptAnimation();
  }

  /** Treats a short and quick drag as a tap. Returns false for other drags. */
  endAsTap(start: Point, end: Point): boolean {
    // Undoes the visible traces of the drag and then replays the touch at its start point. Nothing
    // on the board has been moved by the rules yet, so there is no data to restore.
    const { board, selectedAtStart } = this;
    const { animation, bubble } = board.layers;
    const grid = board.gameBoard.touchTest(start);
    if (!grid || !this.slippedTap.isSlippedTap(start, end)) return false;
    // Ends a bubble drag at the start point instead of the end point, so the small slip does not
    // count as a movement.
    bubble.onDragBubbleEnd(start);
    animation.hidePropItemUseMask();
    animation.hideMergePromptAnimation();
    animation.destroyDragItemViewAnimation();
    board.refreshGridDisplay(grid.vector);
    // start() has cleared the selection. Without this line, onTouch would treat a second tap on
    // the selected cell as a first one.
    if (grid === selectedAtStart) board.selection.select(grid);
    board.onTouch(start);
    return true;
  }

  /**
   * Each early return below has finished the drag in its own way, so the order of the checks
   * decides which target wins: bubble, warehouse, machine, then cell.
   */
  end(start: Point, end: Point): void {
    const { board } = this;
    const { bubble, animation } = board.layers;
    board.prompts.restartTimer();
    animation.hidePropItemUseMask();
    if (bubble.onDragBubbleEnd(end)) return;
    const grid = board.gameBoard.touchTest(start);
    // The cell must still be the dragged one and hold the same item as at the start. An order or
    // an event may have taken or replaced it during the drag.
    const isHeld = grid && animation.isBoardGridItemDragging(grid) && grid.item === this.heldItem;
    if (!isHeld || !this.isDraggable(grid)) {
      this.cancelDrop(grid);
      return;
    }
    if (this.warehouseTarget.isUnder(end) && this.warehouseTarget.tryStore(grid)) {
      // Storing the item has freed a cell, which may give a waiting producer room.
      board.productions.tryAutoProduceAtGrids(grid);
      animation.hideMergePromptAnimation();
      return;
    }
    if (board.layers.machine?.tryPut(grid, end)) {
      board.productions.tryAutoProduceAtGrids(grid);
      return;
    }
    const target = board.gameBoard.touchTest(end);
    // Lets an item that is still flying to the target land first, so the drop meets a settled
    // cell. Cells with isAnimating set, such as a working tool, are left alone.
    if (target && !target.isAnimating) {
      animation.landAt(target);
      board.layers.item.itemAt(target.vector)?.show();
    }
    // The landing could not be completed, so the dragged item goes home instead of acting on a
    // moving one. Dropping on its own cell is exempt.
    if (target && !target.equalTo(grid) && animation.isBoardGridItemAnimating(target)) {
      animation.hideMergePromptAnimation();
      void this.reset(grid);
      return;
    }
    // Outside the board there is no target, and the item's own cell stands in for it.
    void this.drop(board.rules.drag.predictDragResult(grid, target), grid, target ?? grid);
  }

  /** Ends a drag in a tutorial that only allows a merge. Returns true if the items merge. */
  endTutorialMerge(start: Point, end: Point): boolean {
    const { board } = this;
    const [from, to] = [board.gameBoard.touchTest(start), board.gameBoard.touchTest(end)];
    board.layers.animation.hidePropItemUseMask();
    if (!from || !board.layers.animation.isBoardGridItemDragging(from)) return false;
    const canMerge = board.rules.drag.predictDragResult(from, to) === DragResult.Merge;
    // Passes on Merge or Reset and nothing else, so a swap with another cell cannot happen in this
    // tutorial step.
    void this.drop(canMerge ? DragResult.Merge : DragResult.Reset, from, to ?? from);
    return canMerge;
  }

  /** Ends a drag in a tutorial that only allows storing the item in the warehouse. Returns true if it was stored. */
  endTutorialPutIntoWare(start: Point, end: Point): boolean {
    const from = this.board.gameBoard.touchTest(start);
    if (!from) return false;
    if (this.warehouseTarget.isUnder(end) && this.warehouseTarget.tryStore(from)) return true;
    void this.drop(DragResult.Reset, from, from);
    return false;
  }

  /** Ends a drag in a tutorial that only allows putting the item into a machine. Returns true if that was done. */
  endTutorialPutIntoMachine(start: Point, end: Point): boolean {
    const from = this.board.gameBoard.touchTest(start);
    if (!from) return false;
    if (this.board.layers.machine?.tryPut(from, end)) return true;
    void this.drop(DragResult.Reset, from, from);
    return false;
  }

  /**
   * Finds the cell through the dragged view, so it does nothing if no item is being dragged.
   */
  returnDraggedItem(): void {
    const grid = this.board.layers.animation.dragItemAnimation?.itemView?.boardGrid;
    if (grid) void this.reset(grid);
  }

  /**
   * Used at the start and again at the end of a drag, because the cell can freeze or begin to
   * animate in between.
   */
  private isDraggable(grid: GameBoardGrid): boolean {
    const isFixed = grid.item?.isFrozen || grid.isMachine || grid.isYuanXiaoAutoSubmit;
    return grid.isItemValid && !isFixed && !grid.isAnimating;
  }

  /**
   * Animates the items that would merge with the dragged item. If this is a prop, such as a booster, highlights the
   * items that it can change.
   */
  private showPartners(dragged: GameBoardGrid): void {
    const { board } = this;
    const results = board.gameBoard.boardGrids.flatMap((grid) => {
      if (!grid.isItemValid || grid.item?.isInvisible) return [];
      return [{ grid, result: board.rules.drag.predictDragResult(dragged, grid) }];
    });
    const partners = results.filter(({ result }) => result === DragResult.Merge);
    for (const { grid } of partners) board.layers.item.itemAt(grid.vector)?.promptJump();
    const targets = results.filter(({ result }) => PROP_RESULTS.has(result));
    if (targets.length === 0) return;
    // The merge partners are included, so they stay highlighted beside the cells that the prop can
    // change.
    board.layers.animation.showPropItemUseMask(...[...partners, ...targets].map(({ grid }) => grid.rect));
  }

  /**
   * Handles a drop whose start cell no longer fits. If the dragged view's cell still holds the
   * remembered item, the view returns to it. Otherwise the view is destroyed and the cell is
   * redrawn with its present content.
   */
  private cancelDrop(grid: GameBoardGrid | undefined): void {
    const { board } = this;
    const { dragItemAnimation } = board.layers.animation;
    const startGrid = dragItemAnimation?.itemView?.boardGrid;
    if (startGrid?.isItemValid && startGrid.item === this.heldItem) {
      Logger.warn(`Reset drag item at: ${JSON.stringify(startGrid.vector)}`);
      void this.reset(startGrid);
      return;
    }
    // The dragged item has left its cell, for example for an order. So it is not moved back.
    if (startGrid) board.layers.animation.destroyDragItemViewAnimation();
    const cell = startGrid ?? grid;
    if (cell) board.refreshGridDisplay(cell.vector);
  }

  /**
   * A failed handler is logged and the whole board is refreshed, since the data may have changed
   * while the views had not caught up. Production is tried afterwards in either case.
   */
  private async drop(result: DragResult, from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    const { board } = this;
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    try {
      if (result === DragResult.Switch) await this.switch(from, to);
      else if (result === DragResult.Merge || result === DragResult.Universal) await this.merge(result, from, to);
      else if (result === DragResult.Boost) await this.boost(from, to);
      else if (result === DragResult.Process) await this.process(from, to);
      else void this.reset(from);
    } catch (error) {
      Logger.error('Dropping an item failed.', error);
      board.refresh();
    }
    board.productions.tryAutoProduceAtGrids(from, to);
  }

  private async reset(grid: GameBoardGrid): Promise<void> {
    const { animation, item } = this.board.layers;
    animation.hideMergePromptAnimation();
    // If there is no drag view to animate, the error is swallowed, so the cell's own item is still
    // shown below.
    await animation.animateDragItemViewToGrid(grid).catch((reason: unknown) => Logger.debug('No drag view.', reason));
    this.showLandedItem(grid);
    item.itemAt(grid.vector)?.show();
  }

  private async switch(from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    const { board } = this;
    const { animation, item: items } = board.layers;
    // Must be read before the swap, because afterwards the target holds the dragged item.
    const wasEmpty = to.isEmpty;
    items.itemAt(to.vector)?.hide();
    board.rules.drag.switchBoardGridItem(from, to);
    board.cells.temporaryHide(from.vector, to.vector);
    board.refreshGridItems(from.vector, to.vector);
    // Views stay with their cells and the items change places. If A is dragged from (0, 0) onto B
    // at (1, 0), the view at (0, 0) now stands for B. It is animated from (1, 0) back to (0, 0),
    // while the drag view carries A to (1, 0).
    const other = items.itemAt(from.vector);
    const moveOther = async () => {
      if (wasEmpty || !other) return;
      await animation.playItemViewAnimateTo(other, to, from);
      other.show();
      board.refreshGridDisplay(from.vector);
    };
    const moveDragged = async () => {
      await animation.animateDragItemViewToGrid(to).catch((reason: unknown) => Logger.debug('No drag view.', reason));
      this.showLandedItem(to);
    };
    await Promise.all([moveOther(), moveDragged()]);
    // With an empty target nothing travels back, so the start cell is shown again once the dragged
    // item has landed.
    if (wasEmpty) {
      other?.show();
      board.refreshGridDisplay(from.vector);
    }
  }

  /**
   * Runs after an animation, so the board is checked first.
   */
  private showLandedItem(grid: GameBoardGrid): void {
    if (!this.board.isValid()) return;
    playSound(AudioPath.ITEM_PUT);
    // Keeps the selection if the player has selected another item meanwhile.
    if (!this.board.selection.grid) this.board.selection.select(grid);
    this.board.layers.item.itemAt(grid.vector)?.showContentAndScale();
    this.board.refreshGridDisplay(grid.vector);
  }

  private async merge(kind: DragResult, from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    const { board } = this;
    // Read before the animation. The chain gets this earlier count, so it can compare it with the
    // touches made in the meantime.
    const { touchCount } = board.mergeChain;
    const result = mergeItems(board, from, to, { universal: kind === DragResult.Universal });
    if (!result.isSuccess) {
      void this.reset(from);
      return;
    }
    // The animation is started but awaited only after the highlight has begun to shrink, so both
    // run together.
    const mergeAnimation = board.merges.show(result);
    board.layers.animation.scaleHideMergePromptAnimation();
    await mergeAnimation;
    await board.mergeChain.continueFrom(to, touchCount);
  }

  private async boost(from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    const { board } = this;
    const useResult = board.rules.drag.boostProduceItem(from, to);
    // A success without a numeric supply gives no time to speed up by, so it is treated like a
    // failure.
    if (!useResult.isSuccess || typeof useResult.supply !== 'number') {
      void this.reset(from);
      return;
    }
    board.actions.speedUp(to, useResult.supply);
    board.layers.item.itemAt(from.vector)?.show();
    board.refreshGridItems(from.vector);
    // A rejected animation is not caught here. It reaches drop(), which refreshes the board.
    await board.layers.animation.animateDragItemViewToGrid(to);
    if (!board.isValid()) return;
    board.refreshGridDisplay(from.vector, to.vector);
    Logger.debug(`Use booster for x: ${to.vector.x}, y: ${to.vector.y} with interval ${useResult.supply}`);
  }

  /** Drops an item on a tool, which turns it into new items. They appear when the tool's animation has ended. */
  private async process(from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    const { board } = this;
    // An empty list means the tool does not accept the item.
    if (board.rules.drag.toolHandleItem(from, to).length === 0) {
      void this.reset(from);
      return;
    }
    const { animation, item: items } = board.layers;
    const landing = animation
      .animateDragItemViewToGrid(to)
      .catch((reason: unknown) => Logger.debug('No drag view.', reason));
    items.itemAt(from.vector)?.show();
    let products: readonly PutResult[] = [];
    // The callback fills the products, and the loop below reads them right after this call. It
    // therefore has to run before clearAndUpdate returns.
    board.orders.clearAndUpdate(from, () => {
      products = processItem(board, from, to);
    });
    const toolAnimation = landing.then(() => this.animateTool(to));
    // The products are handed over before the tool has finished. Their appearance waits for
    // toolAnimation, which itself waits for the landing.
    for (const product of products) board.puts.show(product, to, { after: toolAnimation });
    await toolAnimation;
  }

  private async animateTool(tool: GameBoardGrid): Promise<void> {
    const { board } = this;
    const { animation, item: items } = board.layers;
    items.itemAt(tool.vector)?.hide();
    board.cells.temporaryHide(tool.vector);
    // While this is set, isDraggable refuses the tool and end() does not try to land it.
    tool.isAnimating = true;
    try {
      await animation.showBoardJuicerAnimationAtVector(tool.vector);
    } finally {
      // Runs even if the animation fails, or the tool would stay hidden and could not be dragged.
      tool.isAnimating = false;
      items.itemAt(tool.vector)?.show();
      board.refreshGridDisplay(tool.vector);
    }
  }
}
