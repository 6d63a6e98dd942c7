import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseActivityPayload } from '#board/marks/BaseActivityPayload';
import { MarkKind } from '#board/marks/MarkKind';
import type { MarkView } from '#board/view/marks/MarkView';
import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import { ChildView } from '#framework/views/ChildView';

/**
 * Base class for the view that shows an item's mark on its board cell, such as a balloon. For special marks, it also
 * shows the remaining time.
 */
export abstract class MarkOverlay extends ChildView implements MarkView {
  boardGrid: GameBoardGrid | undefined;
  private stopFollowing: (() => void) | undefined;
  private shownMark: BaseActivityPayload | undefined;

  protected abstract markOn(grid: GameBoardGrid): BaseActivityPayload | undefined;
  /** Updates the picture for this kind of mark. */
  protected abstract showKind(kind: MarkKind): void;
  protected abstract playAppearance(): void;
  /** Shows the mark at rest, with an idle animation if it has one. */
  protected abstract playIdle(): void;
  /** Stops the animations and resets the parts that they have changed. */
  protected abstract resetParts(): void;

  refresh(appears = false): void {
    const { mark } = this;
    if (!mark) {
      this.reset();
      return;
    }
    const wasHidden = !this.isShown;
    this.follow(mark);
    if (appears || (wasHidden && this.alwaysAnimatesAppearance)) this.playAppearance();
    else if (wasHidden) this.playIdle();
  }

  reset(): void {
    this.stopFollowing?.();
    this.stopFollowing = undefined;
    this.shownMark = undefined;
    this.resetParts();
    for (const name of ['container', 'count']) this.setNodeActive(name, false);
  }

  override onDestroy(): void {
    this.stopFollowing?.();
  }

  /** True if a mark always appears with an animation. If false, only `refresh(true)` plays the animation. */
  protected get alwaysAnimatesAppearance(): boolean {
    return false;
  }

  protected get isShown(): boolean {
    return this.shownMark !== undefined;
  }

  protected get mark(): BaseActivityPayload | undefined {
    const { boardGrid: grid } = this;
    const mark = grid?.isItemValid && !grid.item?.isFrozen ? this.markOn(grid) : undefined;
    return mark?.isValid ? mark : undefined;
  }

  protected stopTweens(...names: readonly string[]): void {
    for (const name of names) {
      const node = this.getNodeWithName(name);
      if (node) engine.tweens.stopAllByTarget(node);
    }
  }

  /** Updates this view when the kind or the remaining time of the mark changes. */
  private follow(mark: BaseActivityPayload): void {
    if (mark === this.shownMark) return;
    this.stopFollowing?.();
    this.shownMark = mark;
    const kind = mark.typeSignal.subscribe((type) => this.updateKind(type));
    const handle = mark.registerCoolDownIntervalListener((left) => this.showTime(left));
    this.stopFollowing = () => {
      kind.unsubscribe();
      mark.unregisterCoolDownIntervalListeners(handle);
    };
  }

  private updateKind(kind: number): void {
    if (!kind) {
      this.reset();
      return;
    }
    this.setNodeActive('container', true);
    this.setNodeActive('count', kind === MarkKind.Special);
    this.showKind(kind);
    this.showTime(this.shownMark?.duration ?? 0);
  }

  private showTime(left: number): void {
    const bar = this.getComponentWithName('count', ProgressBar);
    const share = Math.max(0, left / Math.max(1, this.shownMark?.interval ?? 1));
    if (bar) bar.progress = share;
    const shine = this.getNodeWithName('shine');
    const length = this.getNodeWithName('bar')?.parent?.width ?? 0;
    if (shine) shine.x = length * (share - 0.5);
  }
}
