import { packNumber } from '#config/packNumber';
import { Skeleton } from '#engine/components/Skeleton';
import type { Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { TemplateCell } from '#tasks/bar/TemplateCell';
import { type LoopRun, RunState } from './LoopRun';
import type {} from './WorkshopTaskOpenTipViewController';

/** The bell plays its fast animation when at most this many seconds of the countdown are left. */
const HURRY_SECONDS = 10;

/**
 * Base class for the cell that is shown in the order bar before a timed round. It shows the countdown, sells an earlier
 * start, and starts the round.
 */
export abstract class LoopWaitCell extends TemplateCell {
  refreshCall: (() => void) | undefined;
  protected abstract readonly run: LoopRun | undefined;
  /**
   * True if the player is at the board and no window with a dimmed background is open. Otherwise the countdown starts
   * again from the beginning.
   */
  protected abstract readonly isInFront: boolean;
  /** Seconds until the round starts automatically, or undefined if the countdown is not running. */
  private secondsLeft: number | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('click_btn', () => this.onTap());
    this.loopCall(1, 1, () => this.update());
    this.update();
  }

  getGuideRect(): Rect {
    return this.getNodeWithName('click_btn')?.worldBounds ?? this.getViewRect();
  }

  /**
   * Tries to start the countdown if it is not running. Called when the player comes to the board, and after the player
   * has seen the result of a round.
   */
  tryStartPrepareCountdown(): void {
    if (this.secondsLeft === undefined) this.update();
  }

  protected get bell(): Skeleton | undefined {
    return this.getNodeWithName('bell')?.getComponent(Skeleton);
  }

  /** Switches the bell between its normal and its fast animation. */
  private showHurry(isHurried: boolean): void {
    const { bell } = this;
    const animation = isHurried ? 'idle2' : 'idle';
    if (bell && bell.animation !== animation) bell.setAnimation(animation, true);
  }

  private onTap(): void {
    const { run } = this;
    if (!run) return;
    if (run.state === RunState.Prepare) run.startRound('byTap');
    else Entry.getController('WorkshopTaskOpenTipViewController')?.showView(run);
  }

  private update(): void {
    const { run } = this;
    if (!run) return;
    if (!run.hasTimeForRound) {
      this.refreshCall?.();
      this.refreshCall = undefined;
      return;
    }
    const isReady = run.state === RunState.Prepare;
    this.setNodeActive('tip_open_soon', isReady);
    this.setNodeActive('tip_click_open', !isReady);
    if (isReady) this.countDown(run);
    else this.showPaused(run.waitLeft);
  }

  private countDown(run: LoopRun): void {
    const whole = packNumber('workshopCountDown');
    if (run.needsSettling || !this.isInFront) {
      this.showPaused(whole);
      return;
    }
    this.secondsLeft = this.secondsLeft === undefined ? whole : this.secondsLeft - 1;
    this.showHurry(this.secondsLeft <= HURRY_SECONDS);
    this.showSeconds(this.secondsLeft);
    if (this.secondsLeft > 0) return;
    this.secondsLeft = undefined;
    run.startRound('byItself');
  }

  private showPaused(seconds: number): void {
    this.secondsLeft = undefined;
    this.showHurry(false);
    this.showSeconds(seconds);
  }

  private showSeconds(seconds: number): void {
    this.setText('countdown$Label', TickManager.formatTimeWithoutUnit(seconds));
  }
}
