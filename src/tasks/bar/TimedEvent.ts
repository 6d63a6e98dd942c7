/** An event whose orders come in runs against the clock. */
export interface TimedEvent {
  readonly isActivityOnline: boolean;
  /** Waiting for the first run has begun. */
  readonly hasStarted: boolean;
  /** Orders were completed, and the run is over. */
  needSettle(): boolean;
  /** Counts them and pays for them in one step, then shows it; `seen` runs once the player has seen it, or never will. */
  settle(seen: () => void): void;
  /** A run is open. */
  inLoopTaskTime(): boolean;
  /** There is time for one more run. */
  canOpenTask(): boolean;
  tryOpenTask(): void;
  /** Takes its orders back when no run is open. */
  checkTaskTimeout(): void;
}
