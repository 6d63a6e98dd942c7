import { engine } from '#engine/Engine';
import { distance, type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Touch, TouchEvent } from '#engine/Touches';
import { MainUI } from './MainUI';
import { Mask } from './Mask';
import { DOUBLE_TAP_SECONDS, RecentChange } from './RecentChange';

/**
 * Touches belong to one series if the pauses between them are shorter than this. After a series, `isPlayerTouching`
 * stays true for this time.
 */
const SERIES_PAUSE_SECONDS = 0.8;
/** Longest distance between the two taps of a double tap, in design pixels. */
const DOUBLE_TAP_DISTANCE = 50;
/**
 * Taps count as taps in one place if the distance between them is shorter than this. Larger than `DOUBLE_TAP_DISTANCE`,
 * because quick taps are less exact.
 */
const SERIES_DISTANCE = 100;

interface Tap {
  readonly position: Point;
  readonly time: number;
  readonly window: Node | undefined;
}

/**
 * Ignores touches that were meant for what was on the screen before:
 * - the second half of a double tap, if a window has opened or closed since its first half
 * - all touches for half a second after a window has appeared, unless the player has requested it just before
 * - all touches while the screen still shows an older frame
 */
export class TouchGuard {
  /** The last tap that may be the first half of a double tap. */
  private lastTap: Tap | undefined;
  private lastTouchEnd = Number.NEGATIVE_INFINITY;
  private lastNumber = 0;
  private isSeries = false;
  /**
   * Taps in the same place without a pause. `time` and `position` belong to the last tap, `since` is the time of the
   * first one.
   */
  private tapSeries = { position: ZERO, time: Number.NEGATIVE_INFINITY, since: 0 };
  private readonly unexpectedWindow = new RecentChange();
  /** For each window, the value of `engine.time` when a touch last requested it. */
  private readonly requestTimes = new WeakMap<object, number>();

  constructor() {
    const { screen } = engine.touches;
    screen.on(TouchEvent.Start, this.onTouchStart, this);
    screen.on(TouchEvent.End, this.onTouchEnd, this);
    screen.on(TouchEvent.Cancel, this.onTouchCancel, this);
  }

  /** True while a touch is in progress, and for a moment after it, because the next touch may follow. */
  get isPlayerTouching(): boolean {
    return (
      engine.touches.isTouched ||
      engine.time - this.lastTouchEnd < (this.isSeries ? SERIES_PAUSE_SECONDS : DOUBLE_TAP_SECONDS)
    );
  }

  /** True if the player has been tapping in one place without a pause since `time`. */
  isTappingSince(time: number): boolean {
    return this.isPlayerTouching && this.tapSeries.since <= time;
  }

  /**
   * Number of the last touch that ended in this frame, or undefined if none did. A window that is requested in the same
   * frame belongs to this touch.
   */
  get touchNumber(): number | undefined {
    return engine.time === this.lastTouchEnd ? this.lastNumber : undefined;
  }

  /** Returns a new touch number, higher than all earlier ones. */
  createTouchNumber(): number {
    return ++this.lastNumber;
  }

  /** Call this when a window is requested. If a touch is the reason, remembers the time. */
  recordRequest(window: object): void {
    if (this.touchNumber !== undefined) this.requestTimes.set(window, engine.time);
  }

  /**
   * Call this when a window appears. If the player has not requested it just before, touches are ignored for a moment.
   */
  recordAppearance(window: object): void {
    if (engine.time - (this.requestTimes.get(window) ?? Number.NEGATIVE_INFINITY) >= DOUBLE_TAP_SECONDS)
      this.unexpectedWindow.record();
  }

  /**
   * True for half a second after a window has appeared unexpectedly, and while the screen still shows an older frame.
   */
  get isIgnoringTouches(): boolean {
    return !this.unexpectedWindow.isSettled || engine.host.renderer?.isLate === true;
  }

  /** Remembers a tap, because it may be the first half of a double tap. */
  recordTap({ location: position }: Touch, window = windowAt(position)): void {
    this.lastTap = { position, time: engine.time, window };
  }

  private onTouchStart(touch: Touch): void {
    this.isSeries = engine.time - this.lastTouchEnd < SERIES_PAUSE_SECONDS;
    const position = touch.location;
    this.updateSeries(position);
    if (this.isIgnoringTouches || this.isSecondHalf(position)) {
      touch.stopPropagation();
      return;
    }
    const window = windowAt(position);
    // Does not count taps on an invisible mask, because the player has not meant to touch it.
    if (window?.getComponent(Mask)?.isDimming !== false) this.recordTap(touch, window);
  }

  private updateSeries(position: Point): void {
    const { tapSeries } = this;
    const { time } = engine;
    const isSameSeries =
      time - tapSeries.time < DOUBLE_TAP_SECONDS && distance(position, tapSeries.position) < SERIES_DISTANCE;
    this.tapSeries = { position, time, since: isSameSeries ? tapSeries.since : time };
  }

  private onTouchEnd(): void {
    this.createTouchNumber();
    this.lastTouchEnd = engine.time;
  }

  /**
   * Counts a cancelled touch as ended. Does nothing if another touch has ended in the same frame, because the number of
   * that touch must not change.
   */
  private onTouchCancel(): void {
    if (this.touchNumber === undefined) this.onTouchEnd();
  }

  /**
   * True if a tap at `position` is the second half of a double tap, and a window has opened or closed since the first
   * half.
   * To find this out, compares the windows at the position of the first tap. At the position of the second tap, there
   * may be another window even if none has opened or closed.
   */
  private isSecondHalf(position: Point): boolean {
    const { lastTap } = this;
    if (
      !lastTap ||
      engine.time - lastTap.time >= DOUBLE_TAP_SECONDS ||
      distance(position, lastTap.position) >= DOUBLE_TAP_DISTANCE
    )
      return false;
    return windowAt(lastTap.position) !== lastTap.window;
  }
}

/**
 * Returns the page, window or mask that a touch at this position would reach. The result is a direct child of a layer.
 */
function windowAt(position: Point): Node | undefined {
  const screen = MainUI.instance?.node;
  let window = engine.touches.targetNodeAt(position);
  while (window && window.parent?.parent !== screen) window = window.parent;
  return window;
}
