import { startGuide } from '#common/guides';
import { PlayerManager } from '#data/PlayerManager';
import { TaskDetailType } from '#data/TaskDetailType';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/Logger';
import { playSound } from '#framework/playSound';
import { trackEvent } from '#framework/trackEvent';
import { MarkEnd, mergeShown } from '../boardMoments';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { GridChangeSource, ItemType } from '../items/ItemDefine';
import { ItemHelper } from '../items/ItemHelper';
import { newItem } from '../items/newItem';
import { settleMarks } from '../marks/settleMarks';
import type { MergeResult } from '../rules/MergeResult';
import { uncoverBeside } from '../rules/uncoverBeside';
import type { GameBoardView } from './GameBoardView';

/** From this level on a merge is celebrated, and a merged producer is saved. */
const LARGE = 4;
const SAVED = 6;
const GREAT_PRODUCERS: ReadonlySet<number> = new Set([
  ItemType.TapProduce,
  ItemType.AutoProduce,
  ItemType.DisappearProduce,
  ItemType.LegacyDisappearProduce,
]);

/** Where a box of cards came from, for the reports. */
const BY_MERGE = 2;

/** What follows a merge that the rules have made: all of it belongs to the save at once, and shows step by step. */
export class BoardMerges {
  constructor(private readonly board: GameBoardView) {}

  async show(result: MergeResult, fast = false): Promise<void> {
    const { dragGrid, targetGrid: grid } = result;
    if (!dragGrid || !grid) return;
    const { board } = this;
    const { animation, item: items, prompt } = board.layers;
    const { item } = grid;
    const view = items.itemAt(grid.vector);
    // The dragged view belongs to an empty cell now.
    items.itemAt(dragGrid.vector)?.show();
    board.refreshGridItems(dragGrid.vector);
    prompt.refreshPromptAt(dragGrid.vector);
    board.cells.temporaryHide(grid.vector);
    const landing = animation
      .animateDragItemViewToGrid(grid, fast)
      .catch((reason: unknown) => Logger.debug('No drag view.', reason));
    const uncovered = uncoverBeside(board.gameBoard, grid);
    const bubble = board.bubbles.make(result, grid);
    this.giveAlong(result, item, landing);

    await landing;
    if (!board.isValid()) return;
    if (bubble) board.bubbles.show(bubble);
    playSound(result.audio);
    await view?.playMergeHideAnimation();
    if (!board.isValid()) return;
    board.refreshGridItems(grid.vector);
    if ((item?.itemConfig?.lv ?? 0) >= LARGE) animation.playMergeSuccessAnimationAtVector(grid.vector);
    this.showUncovered(uncovered);
    board.orders.refreshTasks();
    board.orders.refreshTaskStatusFlagAt([grid.vector]);
    // Now it is known whether an order became ready, which has the first word.
    if (!startGuide('checkEnergyUseGuide')) startGuide('checkProduceItemDetailGuide');
    // A quick player may have taken it further already, or touched something else.
    if (grid.item === item && !board.selection.grid) board.selection.select(grid);
    await view?.playMergeShowAnimation();
    if (!board.isValid()) return;
    board.marks.appear(result, item);
    mergeShown.emit(result, board.toWorld(grid.center), board.boardData.boardType);
    board.orders.onBoardItemChange();
    board.onGridChange(GridChangeSource.MERGE);
    board.onMergeResult(result);
    const row = ItemHelper.itemConfigForId(result.nextItemId ?? '');
    if (row && row.lv >= (GREAT_PRODUCERS.has(row.isCreator) ? 6 : 8)) trackEvent('Items', { own_highitems: row.id });
  }

  /** What lay hidden beside a merge shows itself. */
  sealNeighbours(grid: GameBoardGrid): void {
    this.showUncovered(uncoverBeside(this.board.gameBoard, grid));
  }

  private giveAlong(result: MergeResult, item: BaseItem | undefined, landing: Promise<unknown>): void {
    const { board } = this;
    const { targetGrid: grid } = result;
    if (!grid) return;
    for (const id of [result.nextItemId, ...result.giftStarItemId]) board.cells.discover(id);
    const second = newItem(result.blastItemId);
    if (second) board.puts.putItemInBoard(second, grid, { after: landing, blast: true });
    for (const id of result.giftStarItemId) {
      const gift = newItem(id);
      if (gift) board.puts.putItemInBoard(gift, grid, { after: landing });
    }
    settleMarks(result, item);
    const merged = [
      { item: result.dragItem, grid: result.dragGrid },
      { item: result.targetItem, grid },
    ];
    board.marks.leave(merged, MarkEnd.Merged, grid.center);
  }

  private showUncovered(grids: readonly GameBoardGrid[]): void {
    const { board } = this;
    for (const { vector } of grids) board.layers.animation.showBoardWoodBreakAnimationAtVector(vector);
    if (grids.length) playSound(AudioPath.SFX_BLOCKERTREATBOX);
    const vectors = grids.map(({ vector }) => vector);
    board.refreshGridItems(...vectors);
    board.refreshGridDisplay(...vectors);
  }

  /** What every board does at the end of a merge. */
  afterMerge({ nextItemId }: MergeResult): void {
    const row = ItemHelper.itemConfigForId(nextItemId ?? '');
    if (!row) return;
    const isProducer = ItemHelper.isProduceItemType(row.isCreator);
    if (row.lv >= SAVED || (isProducer && row.lv >= LARGE)) PlayerManager.sync();
    const { boardType } = this.board.boardData;
    if (boardType === BoardType.MAIN || boardType === BoardType.CUP) {
      const events = EventManager.instance;
      events?.dispatchEvent(EventName.MAIN_BP_FINISH_TASK, { count: 1, type: TaskDetailType.MERGEOBJ, objID: row.id });
      events?.dispatchEvent(EventName.MAIN_BP_FINISH_TASK, { count: 1, type: TaskDetailType.MERGECOUNT });
    }
    const cards = Entry.getController('CardController');
    cards?.trackCardBoxGet(row.id, BY_MERGE);
  }
}
