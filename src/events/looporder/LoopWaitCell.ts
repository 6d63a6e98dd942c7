import { packNumber } from '#config/packNumber';
import { Skeleton } from '#engine/components/Skeleton';
import type { Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';
import { TemplateCell } from '#tasks/bar/TemplateCell';
import { type LoopRun, RunState } from './LoopRun';
import type {} from './WorkshopTaskOpenTipViewController';

/** From then on the player hears that a run is about to begin. */
const SOON = 10;

/** Between two runs it stands among the orders: counts, sells the rest of the time, and begins the next one. */
export abstract class LoopWaitCell extends TemplateCell {
  refreshCall: (() => void) | undefined;
  protected abstract readonly run: LoopRun | undefined;
  /** A run begins by itself only before the player's eyes. */
  protected abstract readonly isInFront: boolean;
  /** Seconds until the run opens, once that has begun to count. */
  private left: number | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('click_btn', () => this.begin());
    this.loopCall(1, 1, () => this.follow());
    this.follow();
  }

  getGuideRect(): Rect {
    return this.getNodeWithName('click_btn')?.worldBounds ?? this.getViewRect();
  }

  /** The player is back, or has seen what the last run has brought. */
  tryStartPrepareCountdown(): void {
    if (this.left === undefined) this.follow();
  }

  protected get bell(): Skeleton | undefined {
    return this.getNodeWithName('bell')?.getComponent(Skeleton);
  }

  /** The last seconds have begun, or are over. */
  private hurry(isHurried: boolean): void {
    const { bell } = this;
    const animation = isHurried ? 'idle2' : 'idle';
    if (bell && bell.animation !== animation) bell.setAnimation(animation, true);
  }

  private begin(): void {
    const { run } = this;
    if (!run) return;
    if (run.state === RunState.Prepare) run.open('byTap');
    else Entry.getController('WorkshopTaskOpenTipViewController')?.showView(run);
  }

  private follow(): void {
    const { run } = this;
    if (!run) return;
    if (!run.hasRoom) {
      this.refreshCall?.();
      this.refreshCall = undefined;
      return;
    }
    const isReady = run.state === RunState.Prepare;
    this.setNodeActive('tip_open_soon', isReady);
    this.setNodeActive('tip_click_open', !isReady);
    if (isReady) this.countDown(run);
    else this.rest(run.waitLeft);
  }

  private countDown(run: LoopRun): void {
    const whole = packNumber('workshopCountDown');
    if (run.needsSettling || !this.isInFront) {
      this.rest(whole);
      return;
    }
    this.left = this.left === undefined ? whole : this.left - 1;
    this.hurry(this.left <= SOON);
    this.tell(this.left);
    if (this.left > 0) return;
    this.left = undefined;
    run.open('byItself');
  }

  private rest(seconds: number): void {
    this.left = undefined;
    this.hurry(false);
    this.tell(seconds);
  }

  private tell(seconds: number): void {
    this.setText('countdown$Label', TickManager.formatTimeWithoutUnit(seconds));
  }
}
