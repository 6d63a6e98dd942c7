/** One type of message that a runtime such as WeChat can send to a player who is away. */
export interface Reminder {
  /** A value of `EnWxSubscribeMessageType`. */
  readonly messageType: number;
  /**
   * Unix time in seconds at which the message should be sent. 0 if none is planned, 1 if the server knows the time
   * itself, as for events.
   */
  readonly remindTime: number;
  /** Number of messages that the player has agreed to and not received yet. */
  readonly remainCount: number;
  /** Number of messages that were sent on `sendDay`. */
  readonly sendCount: number;
  readonly sendDay: number;
}

/** Data about a player that comes from the runtime, such as WeChat. */
export interface RuntimeRecord {
  readonly reminders: readonly Reminder[];
}

export const noRuntime: RuntimeRecord = { reminders: [] };
