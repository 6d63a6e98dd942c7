/**
 * Statistics of one simulated player on one level. `from` and `to` are its start and end in game time, `played` and
 * `playedTo` in playing time. All are in seconds.
 */
export interface LevelStats {
  readonly level: number;
  /** Number of usable board cells at the start of the level. */
  readonly open: number;
  readonly from: number;
  readonly played: number;
  to?: number;
  playedTo?: number;
  energy: number;
  orders: number;
  stars: number;
  /** Numbers of empty board cells, recorded while the player was on this level. */
  readonly free: number[];
  /** Seconds spent waiting for a producer to refill. */
  waitedSeconds: number;
  /**
   * How often the player had to free a cell, because the board was nearly full. `sold` is the number of items sold for
   * this.
   */
  full: number;
  sold: number;
}
