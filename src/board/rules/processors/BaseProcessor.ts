import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { mergeScored } from '../../boardMoments';
import type { BaseItem } from '../../items/BaseItem';
import { addMergeMarks } from '../../marks/mergeMarks';
import { BoardFuncHelper } from '../../registry/BoardFuncHelper';
import type { BornResult } from '../BornResult';
import { MergeResult } from '../MergeResult';
import { addMidAutumnGifts, addStarGift, tryBlastMerge } from './mergeGifts';
import { offerBubble } from './offerBubble';

export interface MergeOptions {
  readonly isAutoMerge: boolean;
  readonly autoMergeStep: number;
  readonly boardType?: BoardType;
  /** Replaces the normal condition for a merge. */
  readonly predicate?: (target: BaseItem, dragged: BaseItem) => boolean;
}

const isGuiding = (): boolean => Entry.getManager('GuideManager')?.isExecuting() ?? false;

/** The rules of one item type: which items merge, what else a merge gives, and what a tap does. */
export abstract class BaseProcessor {
  abstract born(item: BaseItem): BornResult;

  canMergeWith(target: BaseItem, dragged: BaseItem): boolean {
    return (
      target.constructor === dragged.constructor &&
      target.isValid &&
      target.itemId === dragged.itemId &&
      !target.isInvisible &&
      !dragged.isInvisible &&
      !target.isTopOfTheLine &&
      this.onCustomMergeCondition(target, dragged)
    );
  }

  onCustomMergeCondition(_target: BaseItem, _dragged: BaseItem): boolean {
    return true;
  }

  /**
   * Returns the result of a merge. During a tutorial, it contains only the new item, so that nothing interrupts the
   * tutorial.
   */
  mergeWith(target: BaseItem, dragged: BaseItem, options: MergeOptions): MergeResult {
    const { predicate, boardType } = options;
    if (!(predicate ? predicate(target, dragged) : this.canMergeWith(target, dragged))) return MergeResult.failure;
    const nextId = target.itemConfig?.mergeTarget ?? '';
    const result = MergeResult.success.setNextItemId(nextId);
    if (isGuiding()) return result;
    if (boardType === BoardType.AUTUMN) {
      addMidAutumnGifts(result);
      return result;
    }
    if (BoardFuncHelper.isBlastEnable) tryBlastMerge(result, options);
    addStarGift(result);
    offerBubble(result);
    addMergeMarks(result, target.itemId ?? '');
    mergeScored.emit();
    return result;
  }
}
