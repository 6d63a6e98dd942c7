/*
 * Runs a countdown that can be paused, and writes the seconds left into a label. `play` starts
 * again from `interval`, while `resume` goes on from `remaining`, which `pause` leaves untouched.
 * Both end in `run`, whose timer calls `step` until the time is over.
 */
import { Component } from '#engine/Component';
import { Label } from '#engine/components/Label';
import { component, stored } from '#engine/metadata';
import { Entry } from '../Entry';
import { TimerManager } from '../time/TimerManager';
import { GameUtils } from '../utils/GameUtils';
import { RemainingTime } from './RemainingTime';

/** Shows a countdown in the label of its node. It starts at `interval` seconds. */
@component('CountDownTimer', { single: true, requires: [Label] })
export class CountDownTimer extends Component {
  @stored interval = 0;
  onTick: ((remaining: number) => void) | undefined;
  onEnd: (() => void) | undefined;
  formatter: ((seconds: number) => string) | undefined;
  private remaining = 0;
  private timer = 0;

  setup(): void {
    this.remaining = this.interval;
    this.show();
  }

  play(): void {
    this.stopTimer();
    // Without a positive interval no timer starts: `onEnd` runs at once and the label keeps its
    // text.
    if (this.interval <= 0) {
      this.onEnd?.();
      return;
    }
    this.setup();
    this.run();
  }

  stop(): void {
    // Unlike `pause`, this goes back to the full interval. The label is not redrawn and `onEnd` is
    // not called.
    this.stopTimer();
    this.remaining = this.interval;
  }

  pause(): void {
    this.stopTimer();
  }

  resume(): void {
    this.stopTimer();
    this.run();
  }

  formatTime(seconds: number): string {
    return this.formatter?.(seconds) ?? GameUtils.formatSeconds(seconds);
  }

  stopTimer(): void {
    Entry.getManager(TimerManager)?.cancel(this.timer);
    this.timer = 0;
  }

  override onDestroy(): void {
    this.stopTimer();
  }

  private run(): void {
    const left = new RemainingTime(this.remaining);
    this.timer = Entry.getManager(TimerManager)?.repeatCall(1, this.remaining, 1, () => this.step(left)) ?? 0;
  }

  private step(left: RemainingTime): void {
    this.remaining = left.updateSeconds();
    this.show();
    if (this.remaining > 0) {
      // `onTick` gets only values above 0. The last step calls `onEnd` instead.
      this.onTick?.(this.remaining);
      return;
    }
    // The timer is cancelled before the callback, so `onEnd` may call `play` without losing the
    // new timer.
    this.stopTimer();
    this.onEnd?.();
  }

  private show(): void {
    const label = this.getComponent(Label);
    if (label) label.text = this.formatTime(this.remaining);
  }
}
