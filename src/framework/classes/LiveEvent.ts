/** One event run, which is a period of a live event. */
export interface LiveRun {
  readonly id: number;
  /** True during the period in which the event can be visible. */
  isOnline(): boolean;
  /**
   * True during the period in which the event can be played. This period can start later than that of `isOnline`, and
   * end earlier.
   */
  isOpenCanPlay(): boolean;
  isOnlineButNotOpen(): boolean;
  isOnlineButClose(): boolean;
}

export interface LiveEvent {
  readonly activity: LiveRun | undefined;
}

/** Members of `BaseActivityController` for layers that cannot import it. */
export interface PlayedEvent extends LiveEvent {
  /** True if the event is open and the player meets its conditions, such as the required level. */
  readonly isPlayable: boolean;
  /** True if the game must no longer change the board to the event's theme. */
  hasChangeTheme: boolean;
}
