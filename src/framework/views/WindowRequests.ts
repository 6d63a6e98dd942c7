import { Entry } from '../Entry';
import type { TouchGuard } from './TouchGuard';

/**
 * Runs the next step of something that a touch has started. Does nothing and returns undefined if the player has left
 * the page or requested another window.
 */
export type ContinueTouch = <T>(run: () => T) => T | undefined;

/**
 * Remembers which touch has requested a window. So the request can be cancelled when the player leaves the page or
 * requests another window.
 */
export class WindowRequests {
  /** Number of the touch to which the request for a window belongs. */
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
    this.minTouchNumber = this.touchGuard.touchNumber ?? this.touchGuard.takeNumber();
  }

  isCanceled(window: object): boolean {
    return this.isOutdated(this.touchByWindow.get(window));
  }

  /** Remembers the current touch, so that a later step can still belong to it. */
  captureTouch(): ContinueTouch {
    const { touchNumber } = this;
    return (run) => (this.isOutdated(touchNumber) ? undefined : this.runAs(touchNumber, run));
  }

  /** Returns a function that always calls `run`. Windows that it requests belong to the current touch. */
  bindToTouch(run: () => void): () => void {
    const { touchNumber } = this;
    return () => this.runAs(touchNumber, run);
  }

  /** Calls `run`. Windows that it requests are cancelled if the page changes. They don't cancel other requests. */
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
 * Returns a function for work that continues after a delay or a response. Call `captureTouch` in the click handler, and
 * the returned function with the next step.
 * The step is skipped if the player has left the page or requested another window.
 */
export const captureTouch = (): ContinueTouch =>
  Entry.getManager('ViewManager')?.windowRequests.captureTouch() ?? ((run) => run());

/**
 * Calls `run` as a step of the page, not of a touch. If the player leaves the page, its requests for windows are
 * cancelled.
 */
export function runForPage<T>(run: () => T): T {
  const requests = Entry.getManager('ViewManager')?.windowRequests;
  return requests ? requests.runForPage(run) : run();
}
