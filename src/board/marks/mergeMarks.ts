import type { LeavingItem } from '../boardMoments';
import type { BaseItem } from '../items/BaseItem';
import type { MergeResult } from '../rules/MergeResult';
import { MARK_NAMES } from './ItemPayload';
import { callMark } from './markDefinitions';

/** Lets live events add their marks to the result of a merge. */
export function addMergeMarks({ marks, nextItemId = '', hasBubble }: MergeResult, mergedId: string): void {
  for (const name of MARK_NAMES) {
    const mark = callMark(name, (event) => event.createForMerge?.(mergedId, nextItemId, hasBubble));
    if (mark) marks.put(mark);
  }
}

/** Adds the marks of a merge to the new item, and starts their countdowns. */
export function moveMarksToItem({ marks }: MergeResult, item: BaseItem | undefined): void {
  if (!item?.isValid || item.isFrozen) return;
  for (const mark of marks.marksFromMerges) item.addMark(mark);
}

/** Returns those items that have a butterfly or a balloon. */
export const getItemsWithMarks = (items: readonly Partial<LeavingItem>[]): LeavingItem[] =>
  items.flatMap(({ item, grid }) => (item?.payload.marksFromMerges.length ? [{ item, grid }] : []));
