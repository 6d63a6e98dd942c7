import { Entry } from '../Entry';
import type { TouchGuard } from './TouchGuard';

/** Runs what a touch goes on with, if its player still waits for it. */
export type ContinueTouch = <T>(run: () => T) => T | undefined;

/**
 * A window that a touch asks for belongs to the page on which it was touched: until it comes it is called off by a
 * change of page, and by a later touch that asks for another window.
 */
export class WindowRequests {
  /** Number of the touch that asked for a window. Windows that open by themselves have none. */
  private readonly touches = new WeakMap<object, number>();
  /** Windows of touches with a lower number are called off. */
  private since = 0;
  /** Number of the touch whose continuation runs now. */
  private goingOn: number | undefined;

  constructor(private readonly fingers: TouchGuard) {}

  /** What only lies beside the page takes no other window's place. */
  add(window: object, isAside = false): void {
    const { touch } = this;
    if (touch === undefined) this.touches.delete(window);
    else {
      this.touches.set(window, touch);
      if (!isAside) this.since = Math.max(this.since, touch);
    }
  }

  /** The page changes. What the very touch asks for that changes it comes on the new one. */
  cancelAll(): void {
    this.since = this.fingers.touch ?? this.fingers.takeNumber();
  }

  isCanceled(window: object): boolean {
    return this.isOver(this.touches.get(window));
  }

  /** What goes on after waiting belongs to the touch that waits. */
  captureTouch(): ContinueTouch {
    const { touch } = this;
    return (run) => (this.isOver(touch) ? undefined : this.as(touch, run));
  }

  /** Runs in any case; the windows that it asks for are the touch's own. */
  bindToTouch(run: () => void): () => void {
    const { touch } = this;
    return () => this.as(touch, run);
  }

  /** What a page opens by itself goes with it, too, but takes no other window's place. */
  runForPage<T>(run: () => T): T {
    return this.as(this.since, run);
  }

  private as<T>(touch: number | undefined, run: () => T): T {
    const before = this.goingOn;
    this.goingOn = touch;
    try {
      return run();
    } finally {
      this.goingOn = before;
    }
  }

  private get touch(): number | undefined {
    return this.goingOn ?? this.fingers.touch;
  }

  private isOver(touch: number | undefined): boolean {
    return touch !== undefined && touch < this.since;
  }
}

/** For a touch that goes on after a pause, or after an answer of the server: asked at the touch, called afterwards. */
export const captureTouch = (): ContinueTouch =>
  Entry.getManager('ViewManager')?.windowRequests.captureTouch() ?? ((run) => run());

/** For a window that a page brings along as it comes: it does not follow whoever leaves before it is there. */
export function runForPage<T>(run: () => T): T {
  const wishes = Entry.getManager('ViewManager')?.windowRequests;
  return wishes ? wishes.runForPage(run) : run();
}
