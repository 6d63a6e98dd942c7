import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';

/** Stores on this device when and how often the player was reminded to buy or renew a VIP card. */
export class CardReminder {
  private readonly timeKey: string;
  private readonly countKey: string;

  constructor(kind: 'try' | 'vip') {
    this.timeKey = `com.game.hotsell.remind.${kind}.overdue`;
    this.countKey = `com.game.hotsell.remind.${kind}.count`;
  }

  get wasToday(): boolean {
    return TickManager.isTimeToday(PrefUtils.getInt(this.timeKey));
  }

  get count(): number {
    return PrefUtils.getInt(this.countKey);
  }

  recordReminder(): void {
    PrefUtils.setInt(this.timeKey, TickManager.timestamp);
    PrefUtils.setInt(this.countKey, this.count + 1);
  }

  /** Deletes the time and the count, so that reminders are allowed again. */
  clear(): void {
    for (const key of [this.timeKey, this.countKey]) PrefUtils.clearData(key);
  }
}
