import { Entry } from '../Entry';
import type { TouchGuard } from './TouchGuard';

/**
 * Runs a later step of an action that the player has started with a touch. Skips the step and returns undefined if the
 * player has left the page or requested another window since then.
 */
export type ContinueTouch = <T>(run: () => T) => T | undefined;

/**
 * Remembers which touch has requested a window. So the request can be cancelled when the player leaves the page or
 * requests another window.
 */
export class WindowRequests {
  /** For each window, the number of the touch to which its last request belongs. */
  private readonly touchByWindow = new WeakMap<object, number>();
  /** Requests are cancelled if the number of their touch is lower than this. */
  private minTouchNumber = 0;
  /** Number of the touch whose next step is running now. See `captureTouch`. */
  private continuedTouch: number | undefined;

  constructor(private readonly touchGuard: TouchGuard) {}

  /**
   * Stores which touch has requested a window, if any. This touch cancels the requests of earlier touches, unless
   * `isSideView` is true.
   */
  add(window: object, isSideView = false): void {
    const { touchNumber } = this;
    if (touchNumber === undefined) this.touchByWindow.delete(window);
    else {
      this.touchByWindow.set(window, touchNumber);
      if (!isSideView) this.minTouchNumber = Math.max(this.minTouchNumber, touchNumber);
    }
  }

  /** Cancels the requests of earlier touches. Call this when the page changes. */
  cancelAll(): void {
    this.minTouchNumber = this.touchGuard.touchNumber ?? this.touchGuard.createTouchNumber();
  }

  isCanceled(window: object): boolean {
    return this.isOutdated(this.touchByWindow.get(window));
  }

  /**
   * Returns a function that runs later steps as a part of the current touch. The exported `captureTouch` explains its
   * use.
   */
  captureTouch(): ContinueTouch {
    const { touchNumber } = this;
    return (run) => (this.isOutdated(touchNumber) ? undefined : this.runAs(touchNumber, run));
  }

  /**
   * Returns a function that calls `run`. Windows that `run` requests belong to the touch that is current now. Unlike
   * with `captureTouch`, `run` is never skipped.
   */
  bindToTouch(run: () => void): () => void {
    const { touchNumber } = this;
    return () => this.runAs(touchNumber, run);
  }

  /**
   * Calls `run`. Windows that `run` requests are cancelled if the page changes. These requests don't cancel other
   * requests.
   */
  runForPage<T>(run: () => T): T {
    return this.runAs(this.minTouchNumber, run);
  }

  private runAs<T>(touchNumber: number | undefined, run: () => T): T {
    const before = this.continuedTouch;
    this.continuedTouch = touchNumber;
    try {
      return run();
    } finally {
      this.continuedTouch = before;
    }
  }

  private get touchNumber(): number | undefined {
    return this.continuedTouch ?? this.touchGuard.touchNumber;
  }

  private isOutdated(touchNumber: number | undefined): boolean {
    return touchNumber !== undefined && touchNumber < this.minTouchNumber;
  }
}

/**
 * Use this if a click handler continues after a delay or a response. Call `const goOn = captureTouch()` at the start of
 * the handler, and later `goOn(() => ...)` with the next step.
 * The step is skipped if the player has left the page or requested another window.
 */
export const captureTouch = (): ContinueTouch =>
  Entry.getManager('ViewManager')?.windowRequests.captureTouch() ?? ((run) => run());

/**
 * Calls `run`. Use this if the page itself requests a window, not the player. The request is cancelled if the player
 * leaves the page.
 */
export function runForPage<T>(run: () => T): T {
  const requests = Entry.getManager('ViewManager')?.windowRequests;
  return requests ? requests.runForPage(run) : run();
}
