import type { MergeItemModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { randomElement } from '#framework/utils/lists';
import { getAllTaskItemIds } from '../../items/itemLines';
import { itemConfigForId } from '../../items/itemRows';
import { getMaterialItemIds } from '../../items/recipes';
import { BoardController } from '../../registry/BoardController';
import { BoardFuncHelper } from '../../registry/BoardFuncHelper';
import type { MergeResult } from '../MergeResult';

/** While the tutorial about bubbles can start, a merge to this item offers a bubble regardless of the probability. */
const TUTORIAL_ITEM_ID = '10055';
const MIN_SMART_CHANCE = 5;

/** The last item that was offered because an order needs it. The next such offer has another item. */
let lastSmartBubbleId = '';

/**
 * Decides whether a merge offers a bubble, and with which item: one that an order needs, or the one that the item table
 * names for the new item.
 */
export function offerBubble(result: MergeResult): void {
  const row = itemConfigForId(result.nextItemId ?? '');
  const guides = Entry.getManager('GuideManager');
  if (!row || guides?.isGuideLevelSatisfied()) return;
  const smartItemId = drawSmartItem();
  if (smartItemId) {
    Logger.debug(`Smart bubble item: ${smartItemId}`);
    lastSmartBubbleId = smartItemId;
    result.setBubbleItemId(smartItemId).setSmart(true);
    return;
  }
  const isGuided = row.id === TUTORIAL_ITEM_ID && guides?.isCheckerSatisfied('BubbleChecker');
  const isGuaranteed = BoardFuncHelper.mustMergeBubble || isGuided;
  if (!isGuaranteed && Math.random() >= itemWeightCalculation(row) / 100) return;
  Logger.debug(`Bubble item: ${row.bubbleItems}`);
  result.setBubbleItemId(row.bubbleItems);
}

function drawSmartItem(): string | undefined {
  const board = BoardController.getCurBoardData()?.gameBoard;
  const candidates = getAllTaskItemIds().filter(
    (id) =>
      !board?.hasItemIdInBoard(id) &&
      (itemConfigForId(id)?.bubbleProb ?? 0) >= MIN_SMART_CHANCE &&
      id !== lastSmartBubbleId,
  );
  if (candidates.length === 0 || Math.random() >= packNumber('bubbleOrderChance') / 100) return undefined;
  return randomElement(candidates);
}

/** Returns the chance of a bubble in percent. It depends on the items of the same line on the board and in orders. */
export function itemWeightCalculation(row: MergeItemModel): number {
  let weight = row.bubbleProb + row.lv * packNumber('bubbleForLevel');
  const boardRows = (BoardController.getCurBoardData()?.gameBoard.boardGrids ?? []).flatMap(({ item }) =>
    item?.itemConfig && !item.isFrozen ? [item.itemConfig] : [],
  );
  if (boardRows.some((each) => each.id === row.id)) weight += packNumber('bubbleForTwin');
  if (!boardRows.some((each) => each.ownchain === row.ownchain && each.lv >= row.lv))
    weight += packNumber('bubbleForLarger');
  const neededLineRows = getNeededItems().flatMap((id) => {
    const neededRow = itemConfigForId(id);
    return neededRow?.ownchain === row.ownchain ? [neededRow] : [];
  });
  if (neededLineRows.some((each) => each.lv === row.lv + 1)) weight += packNumber('bubbleForNext');
  return weight + neededLineRows.length * packNumber('bubbleForLine');
}

/** Ids of the items that orders need. On the chef's board, a dish is replaced by its ingredients. */
function getNeededItems(): string[] {
  const ids = [...getAllTaskItemIds()];
  if (!BoardController.isInChefBoard()) return ids;
  return ids.flatMap((id) => {
    const materials = getMaterialItemIds(id);
    return materials.length > 0 ? materials : [id];
  });
}
