import { TaskDetailType } from '#data/enums/TaskDetailType';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { itemsMerged, LeaveReason } from '../../boardMoments';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import { ItemType } from '../../items/ItemDefine';
import { isProduceItemType } from '../../items/itemLines';
import { itemConfigForId } from '../../items/itemRows';
import { newItem } from '../../items/newItem';
import { moveMarksToItem } from '../../marks/mergeMarks';
import type { MergeResult } from '../MergeResult';
import { uncoverNeighbours } from '../uncoverNeighbours';
import { addBubble } from './addBubble';
import type { BoardInPlay } from './BoardInPlay';
import { addToCollectionBook, placeItem } from './placeItem';
import { reportLeavingItems } from './reportLeavingItems';

interface MoveOptions {
  /** True if one of the items is a universal prop. */
  readonly universal?: boolean;
  /** Number of this merge in a series of automatic merges; 0 for a merge by the player. */
  readonly autoMergeStep?: number;
}

/** If the new item of a merge has at least this level, the game saves at once. */
const MIN_SAVE_LEVEL = 6;
const MIN_PRODUCER_SAVE_LEVEL = 4;
/** The number in reports for a card box that came from a merge. */
const MERGE_SOURCE = 2;
const MIN_REPORTED_LEVEL = 8;
const MIN_REPORTED_PRODUCER_LEVEL = 6;
const REPORTED_PRODUCER_TYPES: ReadonlySet<number> = new Set([
  ItemType.TapProduce,
  ItemType.AutoProduce,
  ItemType.DisappearProduce,
  ItemType.LegacyDisappearProduce,
]);

/**
 * Merges two items, and applies what the merge causes, such as opened boxes, a bubble and gifts. The result tells the
 * view what to animate.
 */
export function mergeItems(
  board: BoardInPlay,
  from: GameBoardGrid,
  to: GameBoardGrid,
  options: MoveOptions = {},
): MergeResult {
  const { rules, boardData } = board;
  const { universal = false, autoMergeStep = 0 } = options;
  const { boardType } = boardData;
  const result = universal
    ? rules.drag.universalMergeBoardGridWith(from, to)
    : rules.drag.mergeBoardGridWith(from, to, { isAutoMerge: autoMergeStep > 0, autoMergeStep, boardType });
  if (!result.isSuccess) return result;
  unsentPlay.recordAction();
  result.uncoveredGrids = uncoverNeighbours(boardData.gameBoard, to);
  result.bubble = addBubble(boardData, result, to);
  for (const id of [result.nextItemId, ...result.giftStarItemId]) addToCollectionBook(id);
  const putItem = (id: string | undefined) => {
    const item = newItem(id);
    return item ? [placeItem(board, item, to)] : [];
  };
  [result.second] = putItem(result.blastItemId);
  result.gifts = result.giftStarItemId.flatMap(putItem);
  moveMarksToItem(result, to.item);
  const merged = [
    { item: result.dragItem, grid: from },
    { item: result.targetItem, grid: to },
  ];
  reportLeavingItems(board, merged, LeaveReason.Merged, to.center);
  itemsMerged.emit(result, board.toWorld(to.center), boardType);
  reportMerge(result, boardType);
  return result;
}

function reportMerge({ nextItemId = '' }: MergeResult, boardType: BoardType): void {
  const row = itemConfigForId(nextItemId);
  if (!row) return;
  if (boardType === BoardType.MAIN || boardType === BoardType.CUP) {
    const events = EventManager.instance;
    events?.dispatchEvent(EventName.MAIN_BP_FINISH_TASK, { count: 1, type: TaskDetailType.MERGEOBJ, objID: row.id });
    events?.dispatchEvent(EventName.MAIN_BP_FINISH_TASK, { count: 1, type: TaskDetailType.MERGECOUNT });
  }
  Entry.getController('CardController')?.trackCardBoxGet(row.id, MERGE_SOURCE);
  if (row.lv >= (REPORTED_PRODUCER_TYPES.has(row.isCreator) ? MIN_REPORTED_PRODUCER_LEVEL : MIN_REPORTED_LEVEL)) {
    trackEvent('Items', { own_highitems: row.id });
  }
  if (row.lv >= MIN_SAVE_LEVEL || (isProduceItemType(row.isCreator) && row.lv >= MIN_PRODUCER_SAVE_LEVEL))
    PlayerManager.sync();
}
