/**
 * What happens after this window to the flow, which is a list of automatic windows. 'goOnWhenClosed' continues with the
 * next window when this one has closed. The other values end most flows: when this window closes, when it opens, or at
 * once.
 */
export type PopupEnd = 'goOnWhenClosed' | 'endWhenClosed' | 'endWhenOpened' | 'endAtOnce';

interface Condition {
  /**
   * Returns true if the window should open now. Not called while a tutorial or a recent invitation prevents the window,
   * because it may count how often the window was shown.
   */
  isDue(): boolean;
  /**
   * True to open the window even if a tutorial is running or due, or if the player has changed the page during its
   * download.
   */
  readonly always?: boolean;
  /**
   * Returns true if the window invites to an event or explains it. Such a window does not open if there was another
   * invitation a short while ago.
   */
  readonly invites?: () => boolean;
  /**
   * Unix time in seconds until which the window is useful. At the start of the game, windows that end soon can open
   * earlier than usual.
   */
  readonly lasts?: () => number;
}

/** One automatic window. */
export interface WindowPopup extends Condition {
  /** Class name of the window's controller. */
  readonly view: string;
  /**
   * True to open the window even if it was already shown during its download. Set this for windows that several
   * features use.
   */
  readonly isShared?: boolean;
  readonly ends: PopupEnd;
  /**
   * Opens the window. By default, `showView()` is called without an argument. Windows that report their end themselves
   * call `closed`. Return false if there was nothing to show.
   */
  open?(closed: () => void): unknown;
}

/** A script that can open any number of windows. `run` resolves to true if the flow continues. */
export interface ScriptedPopup extends Condition {
  run(): Promise<boolean>;
}

export type Popup = WindowPopup | ScriptedPopup;

const popups = new Map<string, Popup>();

/** Registers an automatic window. `flows.ts` defines when it can open. */
export function registerPopup(name: string, popup: Popup): void {
  popups.set(name, popup);
}

export const popupNames = (): readonly string[] => [...popups.keys()];

export const popupByName = (name: string): Popup | undefined => popups.get(name);
