/*
 * Counts down once a second and switches between a time label and a label for the end. Both ways
 * to start meet in `begin`, which takes functions for the first value, the later values and the
 * text. A tick stores the seconds left in `inteval`, and at zero `setOver` swaps the labels, calls
 * `timeOverCall` and cancels the loop.
 */
import { Label } from '#engine/components/Label';
import { registerClass } from '../classes/registry';
import { TickManager } from '../time/TickManager';
import { ChildView } from '../views/ChildView';
import { RemainingTime } from './RemainingTime';

/** Shows a countdown, and another label when the time is over. */
@registerClass('Clock')
export class Clock extends ChildView {
  /** Remaining seconds. */
  inteval = 0;
  timeOverCall: (() => void) | undefined;
  private loop = 0;
  private left: RemainingTime | undefined;

  override onDestroy(): void {
    this.hideTimeOut();
  }

  setTimeOut(seconds: number, buttonFormat = true): void {
    this.left = new RemainingTime(seconds);
    this.begin(
      () => seconds,
      () => this.left?.updateSeconds() ?? 0,
      buttonFormat ? TickManager.formatActivityButtonTime : TickManager.formatSpaceTravelTime,
    );
  }

  /** Starts a countdown to `end`, a Unix time in seconds. */
  setTimeOutByWhatTime(end: number): void {
    const left = () => end - TickManager.timestamp;
    this.begin(left, left, TickManager.formatActivityButtonTime);
  }

  refreshTime(seconds: number): void {
    this.inteval = seconds;
    // A countdown from `setTimeOut` reads `left` at its next tick and goes on from the new value.
    // One with a fixed end ignores it.
    this.left = new RemainingTime(seconds);
  }

  hideTimeOut(): void {
    this.timerManager?.cancel(this.loop);
    this.loop = 0;
  }

  setOver(): void {
    this.setNodeActive('over_label', true);
    this.setNodeActive('time_label', false);
    this.timeOverCall?.();
    this.hideTimeOut();
  }

  override destroy(): void {
    this.hideTimeOut();
    super.destroy();
  }

  private begin(first: () => number, next: () => number, format: (seconds: number) => string): void {
    this.setNodeActive('over_label', false);
    this.setNodeActive('time_label', true);
    this.hideTimeOut();
    this.inteval = first();
    // If the time is already up, no loop starts, and `timeOverCall` runs before the starting
    // method returns.
    if (this.inteval <= 0) {
      this.setOver();
      return;
    }
    this.loop = this.loopCall(0, 1, () => {
      // A tick after the end may give -3, which becomes 0 and so passes the test below.
      this.inteval = Math.max(0, next());
      if (this.inteval === 0) {
        this.setOver();
        return;
      }
      const label = this.getComponentWithName('time_label', Label);
      if (label?.isValid) label.text = format(this.inteval);
    });
  }
}
