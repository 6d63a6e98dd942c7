import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';

/** How often this device has reminded the player of a card that runs out, and when: at most once a day. */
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

  /** Another card begins anew. */
  clear(): void {
    for (const key of [this.time, this.times]) PrefUtils.clearData(key);
  }
}
