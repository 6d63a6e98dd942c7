import { PrefUtils } from '#framework/host/PrefUtils';
import { dayNumber } from '#framework/time/GameDate';

const PENDING_KEY = 'vip_reward_data';

/**
 * Days for which the player has claimed the reward of the VIP card, but the server has not confirmed the claim yet.
 * Stored on this device, so that they are known after a restart.
 */
export class PendingClaims {
  has(time: number): boolean {
    return this.times.some((each) => dayNumber(each) === dayNumber(time));
  }

  add(time: number): void {
    if (!this.has(time)) this.saveTimes([...this.times, time]);
  }

  remove(time: number): void {
    this.saveTimes(this.times.filter((each) => dayNumber(each) !== dayNumber(time)));
  }

  private get times(): readonly number[] {
    return PrefUtils.getString(PENDING_KEY)
      .split('|')
      .map((text) => Number.parseInt(text, 10))
      .filter(Boolean);
  }

  private saveTimes(times: readonly number[]): void {
    PrefUtils.setString(PENDING_KEY, times.join('|'));
  }
}
