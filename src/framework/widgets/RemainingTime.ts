import { TickManager } from '../TickManager';

/** A remaining time, asked each second. What the device has slept through is gone with the next step. */
export class RemainingTime {
  private readonly end: number;

  constructor(public seconds: number) {
    this.end = TickManager.timestamp + seconds;
  }

  updateSeconds(): number {
    this.seconds = Math.max(0, Math.min(this.seconds - 1, this.end - TickManager.timestamp));
    return this.seconds;
  }
}
