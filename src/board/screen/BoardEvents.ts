/*
 * Connects game events to one board view. The listeners fall into three groups, for items, orders
 * and marks, and a few for the board as a whole. They hold no state: each looks up the affected
 * cells or compares the board type when its event arrives, then calls the board's own parts to
 * redraw. Events that name a board type are ignored by boards of another type.
 */
import type { Point } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { DayChangeEvent } from '#framework/time/TickManager';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import {
  BalloonBingeComeEvent,
  BalloonBingeOverEvent,
  BalloonTypeChangedEvent,
  BubbleBreakEvent,
  ButterFlyBingeStatusEvent,
  ButterFlyTypeChangedEvent,
  CleanItemEvent,
  ItemFillStoreEvent,
  RecycleItemEvent,
} from '../items/ItemDefine';
import { OrdersChangedEvent } from '../orders';
import { BoardController } from '../registry/BoardController';
import type { MergeLineData } from '../view/mergeline/MergeLineViewController';
import type { GameBoardView } from './GameBoardView';

/** Updates the board when the game dispatches an event, such as `DayChangeEvent`. */
export class BoardEvents {
  constructor(private readonly board: GameBoardView) {}

  listen(): void {
    this.listenToItems();
    this.listenToOrders();
    this.listenToMarks();
    const { board } = this;
    // Restarts the timer for hints after a tutorial that blocks other touches.
    board.addEventListener(EventName.GUIDE_END, ({ force }) => {
      // A guide that ends without force leaves the timer as it is, and so does one that ends while
      // the board is not in play.
      if (force && board.isInPlay) board.prompts.restartTimer();
    });
    // Changes the data of the grids and requests no redraw here.
    board.addEventListener(DayChangeEvent, () => GameBoardHelper.resetProduceRecoverTimes(board.gameBoard));
    board.addEventListener(EventName.CHANGE_ITEM_BG, (type) => board.onChangeItemBg(type));
    board.addEventListener(EventName.USER_DATA_UPDATE, () => board.refresh());
    board.addEventListener(EventName.ON_MERGE_LINE_VIEW_CLOSE, (line) => this.highlightLine(line));
  }

  private listenToItems(): void {
    const { board } = this;
    board.addEventListener(ItemFillStoreEvent, ({ itemId }) => this.onFilled(itemId));
    board.addEventListener(BubbleBreakEvent, ({ id, itemId }) => board.bubbles.onBreak(id, itemId));
    board.addEventListener(RecycleItemEvent, ({ items }) => {
      const ids = items.map(({ newItemId }) => newItemId);
      // Looks for the new ids, so the recycled items must already be replaced in the data when the
      // event arrives. An empty cell is compared as "".
      const changedGrids = board.gameBoard.boardGrids.filter(({ item }) => ids.includes(item?.itemId ?? ''));
      this.reload(changedGrids.map(({ vector }) => vector));
    });
    board.addEventListener(CleanItemEvent, (grids) => {
      const selected = board.selection.grid;
      // The selected cell is about to lose its item, so it is deselected before the reload, and
      // the page is told which cell it was.
      if (selected && grids.some((grid) => grid.equalTo(selected))) {
        board.selection.reset();
        board.boardPage?.onUnselectDataProvider(selected);
      }
      this.reload(grids.map(({ vector }) => vector));
    });
  }

  private listenToOrders(): void {
    const { board } = this;
    // Without a list nothing is updated. With [BoardType.CUP], the cup's board updates its orders
    // and the main board does not.
    const updateOrders = (boards: readonly BoardType[] = []) => {
      if (boards.includes(board.boardData.boardType)) board.orders.onBoardItemChange();
    };
    // This event carries a single type, which is wrapped so that it passes the same test as the
    // lists.
    board.addEventListener(OrdersChangedEvent, (type) => updateOrders([type]));
    board.addEventListener(EventName.LOOP_TASK_OPEN, updateOrders);
    board.addEventListener(EventName.LOOP_TASK_LOAD, updateOrders);
    board.addEventListener(EventName.PASS_CARD_UP_LEVEL, () => {
      // Refreshes the orders themselves, unlike the other listeners here, which react as if the
      // items on the board had changed.
      if (board.boardData.boardType === BoardType.CHEF) board.orders.refreshTasks();
    });
    board.addEventListener(EventName.REFRESH_SAND_CLOCK_STATUS, (hasTurned) => {
      if (hasTurned) board.orders.onBoardItemChange();
    });
  }

  private listenToMarks(): void {
    const { board } = this;
    // Selecting the current grid again makes the selection follow the changed marks. The grid may
    // be undefined when nothing is selected.
    const refreshAllMarks = () => {
      void board.layers.activityIcon.refresh();
      board.selection.select(board.selection.grid);
      board.layers.animation.removeClosedEffects();
    };
    // A live event may have opened, so its animations are loaded now.
    board.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => {
      // Loading is not awaited, so the marks are refreshed at once and do not depend on the
      // animations being ready.
      void board.layers.animation.warmUpAnimations();
      refreshAllMarks();
    });
    board.addEventListener(ButterFlyTypeChangedEvent, refreshAllMarks);
    board.addEventListener(ButterFlyBingeStatusEvent, () => void board.layers.activityIcon.refresh());
    board.addEventListener(BalloonBingeComeEvent, (type) => {
      if (type === board.boardData.boardType) void board.layers.activityIcon.refresh();
    });
    board.addEventListener(BalloonBingeOverEvent, () => {
      // Here the selection is renewed first, and then balloons that are no longer valid are
      // removed, without a full refresh of the marks.
      board.selection.select(board.selection.grid);
      board.layers.activityIcon.removeInvalidBalloon();
    });
    board.addEventListener(BalloonTypeChangedEvent, async (vector) => {
      // Without a position the change concerns the whole board. With one, a single balloon
      // disappears, and its mark is refreshed after the animation.
      if (!vector) {
        refreshAllMarks();
        return;
      }
      await board.layers.animation.playLimitBalloonDisappearAnimation(vector);
      // The board can be closed while the balloon's animation plays.
      if (!board.isValid()) return;
      board.layers.activityIcon.refreshBalloonAt(vector);
      board.selection.select(board.selection.grid);
    });
  }

  /**
   * Items come first, then the covers, marks and effects that depend on them. The item refresh is
   * started and not awaited.
   */
  private reload(vectors: readonly Point[]): void {
    this.board.refreshGridItems(...vectors);
    this.board.refreshGridDisplay(...vectors);
  }

  /**
   * The event gives an item id, not a position, so all cells holding that item are redrawn.
   * Production is tried just for those that can produce by themselves. With three matches of which
   * one is automatic, three are redrawn and one produces.
   */
  private onFilled(itemId: string): void {
    const { board } = this;
    const filledGrids = board.gameBoard.boardGrids.filter(({ item }) => item?.itemId === itemId);
    board.refreshGridDisplay(...filledGrids.map(({ vector }) => vector));
    board.productions.tryAutoProduceAtGrids(...filledGrids.filter((grid) => grid.isItemCanAutoProduce));
  }

  /** Highlights the items on the board that the merge line window has shown. */
  private highlightLine(line: MergeLineData | undefined): void {
    const { board } = this;
    // The window can be closed without a line, and its event also reaches boards that are not the
    // current one.
    if (!line || BoardController.curBoardType !== board.boardData.boardType) return;
    // Includes the goods from which the line is produced, so their items light up as well.
    const ids = [...line.lineGoodsDatas, ...line.sourceGoodsDatas].map(({ id }) => id);
    for (const { vector, item } of board.gameBoard.boardGrids) {
      // The comparison with false also skips empty cells, where the value is undefined.
      if (item?.isInvisible !== false || !ids.includes(item.itemId ?? '')) continue;
      board.layers.animation.showPromptAnimationAtVector(vector);
    }
  }
}

/**
 * Adds the payload types of these two events to the shared interface, so the listeners above are
 * checked by the compiler.
 */
declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    /** The boards whose timed rounds have changed. */
    [EventName.LOOP_TASK_OPEN]: readonly BoardType[];
    [EventName.LOOP_TASK_LOAD]: readonly BoardType[];
  }
}
