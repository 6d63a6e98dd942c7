/** What the server may remind a player of while he is away. */
export interface Reminder {
  /** An EnWxSubscribeMessageType. */
  readonly messageType: number;
  /** Seconds; 0 for no reminder, 1 for an occasion of the game's own. */
  readonly remindTime: number;
  /** Messages that the player has agreed to and not had yet. */
  readonly remainCount: number;
  /** Those of the day on which the last one went out. */
  readonly sendCount: number;
  readonly sendDay: number;
}

/** What the server knows of a player from the runtime in which he plays. */
export interface RuntimeRecord {
  readonly reminders: readonly Reminder[];
  /** What the player has done in the game's club, by its kind, on one day. */
  readonly club: { readonly day: number; readonly values: Readonly<Record<number, number>> };
}

export const noRuntime: RuntimeRecord = { reminders: [], club: { day: 0, values: {} } };
