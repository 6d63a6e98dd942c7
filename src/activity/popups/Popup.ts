/**
 * What the flow (a list of automatic windows) does after this window. 'goOnWhenClosed': it continues with the next
 * window when this one has closed. With the other values, most flows end: when this window closes, when it opens, or at
 * once.
 */
export type FlowAction = 'goOnWhenClosed' | 'endWhenClosed' | 'endWhenOpened' | 'endAtOnce';

interface Condition {
  /**
   * Returns true if the window should open now. This function can count how often the window was shown. So it is not
   * called while a tutorial or a recent invitation prevents the window.
   */
  isDue(): boolean;
  /**
   * True to open the window even if a tutorial is running or due, or if the player has gone to another page while the
   * window was loading.
   */
  readonly isUrgent?: boolean;
  /**
   * Returns true if the window invites to an event or explains it. Such a window does not open if there was another
   * invitation a short while ago.
   */
  readonly isInvitation?: () => boolean;
  /**
   * Unix time in seconds until which the window is useful, such as the end of its event. At the start of the game,
   * windows with little time left can open before others.
   */
  readonly getEndTime?: () => number;
}

/** One automatic window. */
export interface WindowPopup extends Condition {
  /** Class name of the window's controller. */
  readonly view: string;
  /**
   * True for a window that several features use. It opens even if another feature has shown it while it was loading.
   */
  readonly isShared?: boolean;
  readonly flowAction: FlowAction;
  /**
   * Opens the window. By default, `showView()` is called without an argument. If the window accepts a callback for its
   * closing, you can pass `closed`. Return false if there was nothing to show.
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
