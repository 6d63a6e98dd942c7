import type { Point } from '#engine/math';
import type { CustomBGType } from '../cells/CustomBGType';
import type { StatusView } from '../cells/StatusView';
import { GameBoardGridLayer } from './GameBoardGridLayer';

/** What lies between a tile and its item: the ground of producers and of things that an order wants. */
export class GameBoardStatusLayer extends GameBoardGridLayer {
  private readonly statusViews: StatusView[] = [];

  addStatus(statusView: StatusView): void {
    this.statusViews.push(statusView);
    this.addGrid(statusView.boundNode);
  }

  statusAt(vector: Point): StatusView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.statusAtIndex(index) ?? null);
  }

  statusAtIndex(index: number): StatusView | undefined {
    return this.statusViews[index];
  }

  setGridType(type: CustomBGType): void {
    for (const view of this.statusViews) view.curCustomType = type;
  }

  refreshStatusAt(vector: Point): void {
    this.statusAt(vector)?.reload();
  }

  /** Until the cell's next refresh. */
  temporaryHideStatusAt(vector: Point): void {
    this.statusAt(vector)?.reset();
  }
}
