/** What happened to a player on one level. */
export interface LevelStats {
  readonly level: number;
  /** Cells of the board that could be used when it began. */
  readonly open: number;
  readonly from: number;
  readonly played: number;
  to?: number;
  playedTo?: number;
  energy: number;
  orders: number;
  stars: number;
  /** Cells that were free, step by step. */
  readonly free: number[];
  /** Seconds of waiting for a basket. */
  waitedSeconds: number;
  /** How often the board was full, and what had to be sold for that. */
  full: number;
  sold: number;
}
