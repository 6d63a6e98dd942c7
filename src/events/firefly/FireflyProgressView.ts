/*
 * Draws the progress of the lantern in the cell as a bar and a text such as "3/10". `refresh`
 * reads the value from the item and either sets `shown.count` at once or lets a tween raise it;
 * `showCount` draws whatever `shown.count` holds at that moment. The tween is found again through
 * the `shown` object, so that object must stay the same for the life of the view.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { CollectItem } from '#board/items/CollectItem';
import type { MarkView } from '#board/view/marks/MarkView';
import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';
import { isLantern } from './things';

/** Shows how many fireflies are in the lantern on a board cell. Hidden for all other items. */
export class FireflyProgressView extends ChildView implements MarkView {
  private grid: GameBoardGrid | undefined;
  /**
   * The number on display, with fractions during a tween. 0 also means that nothing is on display
   * yet, so the next refresh does not animate.
   */
  private readonly shown = { count: 0 };

  get boardGrid(): GameBoardGrid | undefined {
    return this.grid;
  }

  set boardGrid(grid: GameBoardGrid | undefined) {
    // A count from another cell must not be the start of an animation here.
    if (grid !== this.grid) this.shown.count = 0;
    this.grid = grid;
  }

  refresh(): void {
    const { lantern, shown } = this;
    if (!lantern) {
      this.reset();
      return;
    }
    this.show();
    // A tween that still runs towards an older value would overwrite the new one.
    engine.tweens.stopAllByTarget(shown);
    const count = lantern.curValue;
    // Only a rise is animated: 3 to 4 takes 0.3 seconds, while a first display or a drop from 4 to
    // 0 jumps.
    if (!shown.count || count <= shown.count) {
      shown.count = count;
      this.showCount();
    } else {
      tween(shown)
        .to(0.3, { count }, { onUpdate: () => this.showCount() })
        .start();
    }
  }

  reset(): void {
    engine.tweens.stopAllByTarget(this.shown);
    this.shown.count = 0;
    this.hide();
  }

  override onDestroy(): void {
    engine.tweens.stopAllByTarget(this.shown);
  }

  private get lantern(): CollectItem | undefined {
    const item = this.grid?.isItemValid ? this.grid.item : undefined;
    return isLantern(item) && !item.isFrozen ? item : undefined;
  }

  private showCount(): void {
    const { lantern } = this;
    // The lantern can disappear or freeze while the tween runs, so each update looks it up again.
    if (!lantern || !this.isValid()) return;
    const count = Math.round(this.shown.count);
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    if (bar) bar.progress = count / lantern.targetValue;
    this.setText('progress_text', `${count}/${lantern.targetValue}`);
  }
}
