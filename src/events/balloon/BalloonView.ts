import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseActivityPayload } from '#board/marks/BaseActivityPayload';
import { MarkKind } from '#board/marks/MarkKind';
import { tween } from '#engine/Tween';
import { MarkOverlay } from '../collecting/MarkOverlay';

const APPEAR_SECONDS = 1 / 6;

/**
 * Shows the balloon on a board cell. For a naughty balloon, shows only the remaining time, because
 * `LimitBalloonAnimation` shows the balloon itself.
 */
export class BalloonView extends MarkOverlay {
  protected markOn({ item }: GameBoardGrid): BaseActivityPayload | undefined {
    return item?.payload.balloon;
  }

  protected showKind(kind: MarkKind): void {
    this.setNodeActive('container', kind !== MarkKind.Special);
  }

  /** True if this view shows a balloon that is not naughty. */
  inAnimating(): boolean {
    return this.getNodeWithName('container')?.active ?? false;
  }

  protected override get alwaysAnimatesAppearance(): boolean {
    return true;
  }

  protected playAppearance(): void {
    const balloon = this.getNodeWithName('balloon');
    this.resetParts();
    if (balloon) tween(balloon).set({ scale: 0 }).to(APPEAR_SECONDS, { scale: 1 }, { easing: 'backOut' }).start();
  }

  protected playIdle(): void {
    this.resetParts();
  }

  protected resetParts(): void {
    this.stopTweens('balloon', 'light');
    const balloon = this.getNodeWithName('balloon');
    if (balloon) Object.assign(balloon, { scale: 1, active: true });
    this.setNodeActive('light', false);
  }

  /** Hides the balloon behind a flash of light. */
  async playDisappearAnimation(): Promise<void> {
    const light = this.getNodeWithName('light');
    if (!this.inAnimating() || !light) return;
    this.resetParts();
    light.active = true;
    const burst = tween(light)
      .set({ scale: 0.4 })
      .to(0.5, { scale: 1.2 })
      .call(() => this.setNodeActive('balloon', false))
      .to(0.4, { scale: 0 });
    // Hides the balloon, unless a new one has come to the cell during the animation.
    if ((await burst.finished()) === 'finished' && !this.mark) this.reset();
  }
}
