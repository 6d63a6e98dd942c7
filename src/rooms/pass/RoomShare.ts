import { packNumber } from '#config/packNumber';

/** Seconds away that the first and the second share of a showing take to count; later ones always do. */
const MIN_SECONDS_AWAY = ['firstShareTime', 'secondShareTime'] as const;

export type ShareResult = 'none' | 'short' | 'counts';

/**
 * Judges by the time away whether a finished room was shared: hosts don't tell. A share belongs to the room for which
 * it was started.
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

  /** The player is back; each share is judged once. */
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
