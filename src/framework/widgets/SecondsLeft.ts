import { TickManager } from '../TickManager';

/** A remaining time, asked each second. What the device has slept through is gone with the next step. */
export class SecondsLeft {
  private readonly end: number;

  constructor(public now: number) {
    this.end = TickManager.timestamp + now;
  }

  step(): number {
    this.now = Math.max(0, Math.min(this.now - 1, this.end - TickManager.timestamp));
    return this.now;
  }
}
