import { TickManager } from '../time/TickManager';

/**
 * Remaining seconds of a countdown. Call `updateSeconds` once a second. It also subtracts the time while the device was
 * asleep.
 */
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
