import type { Point } from '#engine/math';
import type { CustomBGType } from '../cells/CustomBGType';
import type { StatusView } from '../cells/StatusView';
import { GameBoardGridLayer } from './GameBoardGridLayer';

/** The coloured areas behind producers, and behind items that an order needs. */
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

  /** Hides the coloured area until the next refresh of the cell. */
  temporaryHideStatusAt(vector: Point): void {
    this.statusAt(vector)?.reset();
  }
}
