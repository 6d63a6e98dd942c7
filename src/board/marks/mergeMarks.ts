import type { LeavingItem } from '../boardMoments';
import type { BaseItem } from '../items/BaseItem';
import type { MergeResult } from '../rules/MergeResult';
import { MARK_NAMES } from './ItemPayload';
import { callMark } from './markDefinitions';

/** Live events may add their marks to what a merge makes. */
export function drawMarks({ marks, nextItemId = '', hasBubble }: MergeResult, mergedId: string): void {
  for (const name of MARK_NAMES) {
    const mark = callMark(name, (event) => event.createForMerge?.(mergedId, nextItemId, hasBubble));
    if (mark) marks.put(mark);
  }
}

/** What a merge has brought settles on the new item. */
export function moveMarksToItem({ marks }: MergeResult, item: BaseItem | undefined): void {
  if (!item?.isValid || item.isFrozen) return;
  for (const mark of marks.marksFromMerges) item.addMark(mark);
}

/** Those of the items that wear what a merge has brought. */
export const getItemsWithMarks = (items: readonly Partial<LeavingItem>[]): LeavingItem[] =>
  items.flatMap(({ item, grid }) => (item?.payload.marksFromMerges.length ? [{ item, grid }] : []));
