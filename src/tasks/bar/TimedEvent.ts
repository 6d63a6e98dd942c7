/** A live event with timed orders, which come in rounds. */
export interface TimedEvent {
  readonly isActivityOnline: boolean;
  /** True if the pause before the first round has started. */
  readonly hasStarted: boolean;
  /** True if the player has completed orders in a round that is over, and has not received its rewards yet. */
  needSettle(): boolean;
  /** Grants the rewards of the round and shows them. `onSeen` is called afterwards. */
  settle(onSeen: () => void): void;
  /** True during a round. */
  inLoopTaskTime(): boolean;
  /** True if another round can start before the event ends. */
  canOpenTask(): boolean;
  tryOpenTask(): void;
  /** Removes the orders of the event if no round is running. */
  checkTaskTimeout(): void;
}
