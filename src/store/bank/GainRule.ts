import { packNumber } from '#config/packNumber';
import { TickManager } from '#framework/time/TickManager';
import type { BankProgressInfo } from './BankController';
import { BankTriggerType } from './BankViewController';

/**
 * Decides whether a view of the piggy bank plays its animation for an order. While the piggy bank is full, at least
 * `bankFullPause` seconds must pass between two animations. Each view has its own instance.
 */
export class GainRule {
  private lastFull = 0;

  /** Returns why the window may open after this order, or undefined if the order is not animated. */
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
