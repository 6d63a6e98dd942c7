import { packNumber } from '#config/packNumber';

/**
 * Settings with the seconds that the player must be outside of the game, for the first and the second share to count.
 * Later shares always count.
 */
const MIN_SECONDS_AWAY = ['firstShareTime', 'secondShareTime'] as const;

export type ShareResult = 'none' | 'short' | 'counts';

/**
 * Finds out if the player has shared a finished room. Hosts don't report this, so the time outside of the game decides.
 */
export class RoomShare {
  private count = 0;
  private startedAt = 0;
  private roomId = '';

  start(roomId: string, seconds: number): void {
    this.roomId = roomId;
    this.startedAt = seconds;
    this.count++;
  }

  /**
   * Called when the player returns to the game. Returns 'counts' if they were away long enough, 'short' if not, and
   * 'none' if there is no share of this room to check.
   */
  endShare(roomId: string, seconds: number): ShareResult {
    if (!this.startedAt) return 'none';
    const away = seconds - this.startedAt;
    this.startedAt = 0;
    if (roomId !== this.roomId) return 'none';
    const needed = MIN_SECONDS_AWAY[this.count - 1];
    return needed && away < packNumber(needed) ? 'short' : 'counts';
  }

  reset(): void {
    this.count = 0;
    this.startedAt = 0;
    this.roomId = '';
  }
}
