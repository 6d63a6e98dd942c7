import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';

/**
 * Stores on this device when and how often the player was reminded of a card that expires. The limit is one reminder a
 * day.
 */
export class CardReminder {
  private readonly time: string;
  private readonly times: string;

  constructor(kind: 'try' | 'vip') {
    this.time = `com.game.hotsell.remind.${kind}.overdue`;
    this.times = `com.game.hotsell.remind.${kind}.count`;
  }

  get wasToday(): boolean {
    return TickManager.isTimeToday(PrefUtils.getInt(this.time));
  }

  get count(): number {
    return PrefUtils.getInt(this.times);
  }

  note(): void {
    PrefUtils.setInt(this.time, TickManager.timestamp);
    PrefUtils.setInt(this.times, this.count + 1);
  }

  /** Starts the count again, because the player has a new card. */
  clear(): void {
    for (const key of [this.time, this.times]) PrefUtils.clearData(key);
  }
}
