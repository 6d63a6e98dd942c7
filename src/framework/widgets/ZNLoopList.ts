import { Component } from '#engine/Component';
import { PageView } from '#engine/components/PageView';
import { ScrollEvent } from '#engine/components/ScrollView';
import { clamp } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';

/** Shows the item `index` on one page of the carousel. */
export type RenderPage = (page: Node, index: number, isCurrent: boolean) => void;

const MIDDLE = 1;

/**
 * An endless carousel. The middle page shows the current item, and the pages beside it show the previous and the next
 * item.
 */
@component('ZNLoopList', { single: true, requires: [PageView] })
export class ZNLoopList extends Component {
  /**
   * Contains at least one dot for each item. The first child of a dot is visible only while the item of this dot is the
   * current one.
   */
  @stored pointNode: Node | undefined = undefined;
  private curIdx = 0;
  private dataLen = 0;
  private draw: RenderPage | undefined;
  private firstDirty = false;
  private refreshDirty = false;

  get currentIndex(): number {
    return this.curIdx;
  }

  get allPages(): number {
    return this.dataLen;
  }

  get pageView(): PageView {
    const view = this.getComponent(PageView);
    if (!view) throw new Error(`The loop list "${this.node.path}" has no page view.`);
    return view;
  }

  get view(): Node | undefined {
    return this.pageView.view;
  }

  onInit(count: number, index: number, refresh: RenderPage, target?: object): void {
    this.dataLen = count;
    this.curIdx = clamp(index, 0, Math.max(0, count - 1));
    this.draw = refresh.bind(target);
    this.firstDirty = true;
    this.refreshDirty = true;
  }

  resetData(count: number, index = this.curIdx): void {
    this.dataLen = count;
    this.curIdx = clamp(index, 0, Math.max(0, count - 1));
    this.refreshDirty = true;
  }

  setCurIdx(index: number): void {
    this.curIdx = index;
    this.refreshDirty = true;
  }

  override start(): void {
    this.node.on(ScrollEvent.Ended, this.onTurned, this);
  }

  override lateUpdate(): void {
    if (!this.pageView.pages.length) return;
    if (this.firstDirty) this.center();
    this.firstDirty = false;
    if (this.refreshDirty) this.redrawPages();
    this.refreshDirty = false;
  }

  override onDestroy(): void {
    this.node.off(ScrollEvent.Ended, this.onTurned, this);
  }

  private center(): void {
    if (this.dataLen > 1) this.pageView.currentPage = MIDDLE;
  }

  private redrawPages(): void {
    if (!this.dataLen) return;
    this.pageView.pages.forEach((page, position) => {
      const index = this.wrap(this.curIdx - (MIDDLE - position));
      this.draw?.(page, index, index === this.curIdx);
    });
    this.pointNode?.children.forEach((point, index) => {
      point.active = index < this.dataLen;
      const [mark] = point.children;
      if (mark) mark.active = index === this.curIdx;
    });
  }

  private onTurned(): void {
    const page = this.pageView.currentPage;
    if (page === MIDDLE || !this.dataLen) return;
    this.center();
    this.curIdx = this.wrap(this.curIdx + page - MIDDLE);
    this.refreshDirty = true;
  }

  private wrap(index: number): number {
    return ((index % this.dataLen) + this.dataLen) % this.dataLen;
  }
}
