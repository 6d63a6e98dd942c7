/** How the turn of a window ends: whether the flow goes on to the next one, and when that is known. */
export type PopupEnd = 'goOnWhenClosed' | 'endWhenClosed' | 'endWhenOpened' | 'endAtOnce';

interface Condition {
  /** Asked when its turn comes, after the conditions that all such windows share. It may count the showing. */
  isDue(): boolean;
  /** Needs none of the shared conditions. */
  readonly always?: boolean;
  /** It speaks of an event. True while it invites or explains: that waits when another event has spoken in this visit. */
  readonly invites?: () => boolean;
  /** Until when it can be told, in seconds of the server's clock; what is soon over comes first at the start of the game. */
  readonly lasts?: () => number;
}

/** A window that opens by itself. */
export interface WindowPopup extends Condition {
  /** The name of its controller. */
  readonly view: string;
  /** Others speak through the same one: that the player has just seen it says nothing. */
  readonly isShared?: boolean;
  readonly ends: PopupEnd;
  /**
   * Opens it in its own way; without this it opens without an argument. `closed` serves windows that tell themselves
   * when the player is done. False when there was nothing to show after all.
   */
  open?(closed: () => void): unknown;
}

/** Several windows one after another, or none: true lets the flow go on. */
export interface ScriptedPopup extends Condition {
  run(): Promise<boolean>;
}

export type Popup = WindowPopup | ScriptedPopup;

const popups = new Map<string, Popup>();

/** A feature brings a window that opens by itself; `flows.ts` knows its place. */
export function registerPopup(name: string, popup: Popup): void {
  popups.set(name, popup);
}

export const popupNames = (): readonly string[] => [...popups.keys()];

export const popupByName = (name: string): Popup | undefined => popups.get(name);
