/*
 * Lays out the item lines of one tab from top to bottom and keeps views only for those in the
 * visible part of the scroll view. Positions are computed once in the constructor. On scrolling,
 * views that leave the visible part go to a pool, from which newly visible lines take them. The
 * scroll view belongs to the book, which must set the content height before it calls `updateView`.
 */
import type { ScrollView } from '#engine/components/ScrollView';
import { clamp } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { ItemAtlasAreaData } from './ItemAtlasAreaData';
import { ItemAtlasAreaView } from './ItemAtlasAreaView';

const FIRST_TOP = -30;
const GAP = 10;

/**
 * Four items fit in a row. Nine items need 3 rows: 333 + 20 for the gaps between them + 160 = 513.
 */
const heightOf = ({ itemCount }: ItemAtlasAreaData): number => {
  const rows = Math.ceil(itemCount / 4);
  return 111 * rows + 10 * (rows - 1) + 160;
};

/** One tab of the collection book. It lists item lines, and creates only those that are visible. */
export class AtlasItemLayer extends ChildView {
  private readonly tops: readonly number[];
  /**
   * A view is either here, under the index of its line, or in `unusedAreas`, never in both.
   */
  private readonly shownAreas = new Map<number, ItemAtlasAreaView>();
  private readonly unusedAreas: ItemAtlasAreaView[] = [];

  constructor(
    private readonly book: BaseView,
    private readonly scroll: ScrollView,
    private readonly areas: readonly ItemAtlasAreaData[],
    private readonly onReward: () => void,
  ) {
    super(book);
    let top = FIRST_TOP;
    this.tops = areas.map((area) => {
      const own = top;
      // y goes down: after a first line of height 513 at -30, the next one starts at -553.
      top -= heightOf(area) + GAP;
      return own;
    });
  }

  getLayerHeight(): number {
    const last = this.areas.at(-1);
    return last ? heightOf(last) - (this.tops.at(-1) ?? 0) : 0;
  }

  /** Shows the visible item lines. If rewards can be claimed, first scrolls to the first item line with a reward. */
  updateView(): void {
    const first = this.areas.findIndex(({ hadReward }) => hadReward);
    if (first > 0) void this.scroll.scrollTo({ x: 0, y: this.offsetOf(first) }, 0);
    // Takes down the shown lines first, so that `onScroll` fills them again with current data.
    this.clear();
    this.onScroll();
  }

  clear(): void {
    for (const index of [...this.shownAreas.keys()]) this.recycle(index);
  }

  onScroll(): void {
    const visibleTop = this.scroll.offset.y;
    const visibleBottom = visibleTop + this.scroll.node.height;
    this.areas.forEach((area, index) => {
      const top = -(this.tops[index] ?? 0);
      // A line counts as visible if any part of it overlaps the visible range. Merely touching the
      // edge is not enough.
      const isSeen = top < visibleBottom && top + heightOf(area) > visibleTop;
      if (!isSeen) this.recycle(index);
      else if (!this.shownAreas.has(index)) this.showArea(area, index);
    });
  }

  tryScrollToRewardItemView(): void {
    // Does not move the list while a shown line still has a reward.
    if ([...this.shownAreas.keys()].some((index) => this.areas[index]?.hadReward)) return;
    // `findIndex` gives -1 when no reward is left; this becomes 0, so the list scrolls back to the
    // top.
    const next = Math.max(
      0,
      this.areas.findIndex(({ hadReward }) => hadReward),
    );
    void this.scroll.scrollTo({ x: 0, y: this.offsetOf(next) }, 1);
  }

  private offsetOf(index: number): number {
    // A line at -553 gives 523, which keeps the top margin of 30 above it. The clamp stops at the
    // end of the content.
    return clamp(-(this.tops[index] ?? 0) + FIRST_TOP, 0, this.scroll.maxOffset.y);
  }

  private showArea(area: ItemAtlasAreaData, index: number): void {
    const areaView = this.unusedAreas.pop() ?? this.createAreaView();
    // Without the prefab nothing is recorded as shown, so the next scroll tries again.
    if (!areaView) return;
    this.boundNode.child('area')?.addChild(areaView.boundNode);
    areaView.boundNode.position = { x: 0, y: this.tops[index] ?? 0 };
    areaView.setData(area);
    this.shownAreas.set(index, areaView);
  }

  private createAreaView(): ItemAtlasAreaView | undefined {
    const template = this.getPrefabWithName('item_area');
    if (!template) return undefined;
    const layers = { reward: this.boundNode.child('reward'), icon: this.boundNode.child('icon') };
    const areaView = new ItemAtlasAreaView(this.book, layers, this.onReward);
    areaView.bindNode(instantiate(template));
    return areaView;
  }

  private recycle(index: number): void {
    const areaView = this.shownAreas.get(index);
    if (!areaView) return;
    this.shownAreas.delete(index);
    areaView.remove();
    this.unusedAreas.push(areaView);
  }
}
