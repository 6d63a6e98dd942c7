import type { Point } from '#engine/math';
import type { CoverView } from '../cells/CoverView';
import { GameBoardGridLayer } from './GameBoardGridLayer';

/** The boxes and the ice above covered items. */
export class GameBoardCoverLayer extends GameBoardGridLayer {
  private readonly coverViews: CoverView[] = [];

  addCover(coverView: CoverView): void {
    this.coverViews.push(coverView);
    this.addGrid(coverView.boundNode);
  }

  coverAt(vector: Point): CoverView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.coverAtIndex(index) ?? null);
  }

  coverAtIndex(index: number): CoverView | undefined {
    return this.coverViews[index];
  }

  refreshCoverAt(vector: Point): void {
    this.coverAt(vector)?.reload();
  }

  /** Hides the cover until the next refresh of the cell. */
  temporaryHideCoverAt(vector: Point): void {
    this.coverAt(vector)?.reset();
  }
}
