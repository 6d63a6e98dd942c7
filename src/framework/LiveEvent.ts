/** One event run, which is a period of a live event. */
export interface LiveRun {
  readonly id: number;
  /** True while the event is visible. */
  isOnline(): boolean;
  /** True while the event can be played. It may start after it becomes visible, and end before it disappears. */
  isOpenCanPlay(): boolean;
  isOnlineButNotOpen(): boolean;
  isOnlineButClose(): boolean;
}

export interface LiveEvent {
  readonly activity: LiveRun | undefined;
}

/** The part of an event's controller that lower layers can use. See `BaseActivityController`. */
export interface PlayedEvent extends LiveEvent {
  /** True if the event is open and the player meets its conditions, such as the required level. */
  readonly isPlayable: boolean;
  /** True if the board has already changed to the event's theme in this event run. */
  hasChangeTheme: boolean;
}
