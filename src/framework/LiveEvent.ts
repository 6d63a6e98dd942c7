/* What everybody may ask of a live event, whichever it is. */

/** One run of a live event, by the game's clock. */
export interface LiveRun {
  readonly id: number;
  /** It shows. */
  isOnline(): boolean;
  /** It can be played: that begins later and ends earlier. */
  isOpenCanPlay(): boolean;
  isOnlineButNotOpen(): boolean;
  isOnlineButClose(): boolean;
}

export interface LiveEvent {
  readonly activity: LiveRun | undefined;
}

/** The rules of a live event, as everybody asks them; `BaseActivityController` answers. */
export interface PlayedEvent extends LiveEvent {
  /** It can be played now: its time has come, the player has its level, and something is for sale if it needs that. */
  readonly isPlayable: boolean;
  /** The board has turned to its theme in this run. */
  hasChangeTheme: boolean;
}
