/*
 * What the floors from here up want of live events that are still to be written, each as its own feature defines it.
 * The lowest floor that wants a class describes it for all.
 */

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

interface Halloween extends PlayedEvent {
  readonly halloweenData: { readonly activityId: string } | undefined;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    HalloweenController: Halloween;
  }
}
