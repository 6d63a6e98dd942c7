import type { LeavingItem } from '../boardMoments';
import type { BaseItem } from '../items/BaseItem';
import type { MergeResult } from '../rules/MergeResult';

/** What a merge has brought settles on the new item. */
export function settleMarks({ butterFly, balloon }: MergeResult, item: BaseItem | undefined): void {
  if (!item?.isValid || item.isFrozen) return;
  if (butterFly?.isValid) {
    item.payload.butterFly = butterFly;
    butterFly.startCounting(item.colorButterFlyCountDownInterval);
  }
  if (balloon?.isValid && !item.isTopOfTheLine) {
    item.payload.balloon = balloon;
    balloon.startCounting(item.limitBalloonCountDownInterval);
  }
}

/** Those of the items that wear a butterfly or a balloon. */
export const withMarks = (items: readonly Partial<LeavingItem>[]): LeavingItem[] =>
  items.flatMap(({ item, grid }) => (item?.payload.hasButterFly || item?.payload.hasBalloon ? [{ item, grid }] : []));
