import type { Point } from '#engine/math';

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

/** An event that brings a look of its own to the board. */
export interface ThemedEvent extends LiveEvent {
  /** The board has turned to it in this run. */
  hasChangeTheme: boolean;
}

/** What most events share: played from a level on, while their window is open. */
export interface PlayedEvent extends ThemedEvent {
  readonly isActivityOnline: boolean;
  readonly isActivityOpen: boolean;
  activityCanPlay(): boolean;
}

interface Halloween extends ThemedEvent {
  readonly halloweenData: { readonly activityId: string } | undefined;
  canPlay(): boolean;
}

interface Christmas extends ThemedEvent {
  /** Set just before an order hands over its snow. */
  isFromTaskAddDick: boolean;
  inActivity(): boolean;
  addSnow(snow: number): void;
  /** `matchUnlocked`: the player has been on its board. */
  readonly christmasData: { readonly matchUnlocked: boolean } | undefined;
}

/** The festival with a small board of its own, at the new year as in autumn. */
interface FestivalBoard extends ThemedEvent {
  readonly levelCanPlay: boolean;
}

/** While it runs, one more room is built with hearts. */
interface LoverEvent extends PlayedEvent {
  readonly activityRoomId: string;
  /** The map may show it. */
  canShowRoom(roomId: string): boolean;
  isActivityOpenRoom(roomId: string): boolean;
  /** The player is in that room. */
  inActivityRoom(): boolean;
  /** Hearts that an order pays. */
  getRewardLoverCount(stars: number, taskType: number): number;
  addResourceCount(count: number, startWorldPoint: Point): void;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    HalloweenController: Halloween;
    ChristmasController: Christmas;
    MidAutumnController: FestivalBoard;
    ChapterActivityController: LoverEvent;
  }
}
