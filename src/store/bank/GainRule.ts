import { packNumber } from '#config/packNumber';
import { TickManager } from '#framework/TickManager';
import type { BankProgressInfo } from './BankController';
import { BankTriggerType } from './BankViewController';

/** Which orders a small pig shows: a full one says so once, then rests for a while. Each pig has its own. */
export class GainRule {
  private lastFull = 0;

  /** Why the window may open after this order; nothing when the pig rests. */
  triggerOf({ isFirstLimit }: BankProgressInfo, progress: number): BankTriggerType | undefined {
    if (progress < 1) {
      this.lastFull = 0;
      return BankTriggerType.CAN_BUY;
    }
    const now = TickManager.timestamp;
    if (now - this.lastFull < packNumber('bankFullPause')) return undefined;
    this.lastFull = now;
    return isFirstLimit ? BankTriggerType.LIMIT_FIRST : BankTriggerType.LIMIT;
  }
}
