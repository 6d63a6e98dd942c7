/*
 * Turns the bubble offer in a merge result into a bubble on the board. All reasons to refuse are
 * checked first, so a refused offer leaves the bubbles and the counter as they were. The item then
 * gets its event marks, the bubble is filled in and added, and its countdown starts.
 */
import { packNumber } from '#config/packNumber';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import type { BaseBoardData } from '../../data/BaseBoardData';
import { GameBoardBubble } from '../../data/GameBoardBubble';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import { curBoardBubbleBreakItemId } from '../../items/itemRows';
import { newItem } from '../../items/newItem';
import { callMark } from '../../marks/markDefinitions';
import type { MergeResult } from '../MergeResult';

const VIDEO_BUBBLE_COUNT_KEY = 'user_ad_bubble_count';

/**
 * Adds the bubble that a merge offers, unless another bubble has the same item. Only one bubble of a board can be
 * `smart`.
 */
export function addBubble(
  boardData: BaseBoardData,
  result: MergeResult,
  grid: GameBoardGrid,
): GameBoardBubble | undefined {
  // An offer whose item can't be created or has no configuration is dropped.
  const item = result.hasBubble ? newItem(result.bubbleItemId) : undefined;
  if (!item?.itemConfig) return undefined;
  const bubbles = boardData.gameBubbles;
  if (result.smart && bubbles.some(({ smart }) => smart)) return undefined;
  if (bubbles.some((bubble) => bubble.item.itemId === item.itemId)) return undefined;
  // An event can give the bubble a mark of its own, derived from the mark of the merge. Events
  // without `createForBubble` add nothing.
  for (const mark of result.marks.marksFromMerges) {
    const second = callMark(mark.name, (event) => event.createForBubble?.(mark));
    if (second) item.payload.put(second);
  }
  // The fields are set before `addBubble`, so the board data receives a complete bubble.
  const bubble = new GameBoardBubble(item);
  bubble.smart = result.smart;
  bubble.position = grid.center;
  bubble.defaultBreakItemId = curBoardBubbleBreakItemId(boardData.boardType) ?? '';
  boardData.addBubble(bubble);
  bubble.countdown();
  if (bubble.smart) trackEvent('smart_bubble', { item_id: item.itemConfig.id });
  // A price equal to the limit counts too. The count is kept in the preferences.
  if (item.itemConfig.bubblePrice <= packNumber('videoUnlockPrice')) {
    PrefUtils.setInt(VIDEO_BUBBLE_COUNT_KEY, PrefUtils.getInt(VIDEO_BUBBLE_COUNT_KEY) + 1);
  }
  return bubble;
}
