import { engine } from '#engine/Engine';
import { distance, type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Touch, TouchEvent } from '#engine/Touches';
import { MainUI } from './MainUI';
import { Mask } from './Mask';
import { DOUBLE_TAP_SECONDS, RecentChange } from './RecentChange';

/** Seconds: whoever has touched twice within them goes on with what he does. */
const PAUSE = 0.8;
/** Design units between the two halves of a double tap. */
const SAME_PLACE = 50;
/** Whoever taps on and on strays further. */
const STRAY = 100;

interface Tap {
  readonly place: Point;
  readonly time: number;
  readonly window: Node | undefined;
}

/**
 * A finger means what its owner has seen. So the second half of a double tap is not heard where a window has come or gone
 * under the first one; and a window that nobody asked for hears nothing before it could be seen.
 */
export class TouchGuard {
  /** The last one that something could hear. */
  private last: Tap | undefined;
  private lifted = Number.NEGATIVE_INFINITY;
  private lastNumber = 0;
  private isSeries = false;
  /** Taps that follow each other in one place: the last one, and when they began. */
  private rhythm = { place: ZERO, time: Number.NEGATIVE_INFINITY, since: 0 };
  private readonly surprise = new RecentChange();
  /** When a touch last asked for a window. */
  private readonly wishes = new WeakMap<object, number>();

  constructor() {
    const { screen } = engine.touches;
    screen.on(TouchEvent.Start, this.land, this);
    screen.on(TouchEvent.End, this.lift, this);
    screen.on(TouchEvent.Cancel, this.letGo, this);
  }

  /** The player is in the middle of something: a finger holds it, or the next touch is about to follow. */
  get isPlayerTouching(): boolean {
    return engine.touches.isTouched || engine.time - this.lifted < (this.isSeries ? PAUSE : DOUBLE_TAP_SECONDS);
  }

  /** They tap in one place, and have made no pause to look since then. */
  isTappingSince(time: number): boolean {
    return this.isPlayerTouching && this.rhythm.since <= time;
  }

  /**
   * Number of the last touch, until the next frame begins: what happens by then counts as its result. Touches have
   * numbers because several can end between two frames, all at the same `engine.time`.
   */
  get touch(): number | undefined {
    return engine.time === this.lifted ? this.lastNumber : undefined;
  }

  /** Returns a number between those of the last touch and the next one. */
  takeNumber(): number {
    return ++this.lastNumber;
  }

  /** A window is asked for. */
  recordRequest(window: object): void {
    if (this.touch !== undefined) this.wishes.set(window, engine.time);
  }

  /** It comes into sight: long after the touch it surprises as much as without one. */
  recordAppearance(window: object): void {
    if (engine.time - (this.wishes.get(window) ?? Number.NEGATIVE_INFINITY) >= DOUBLE_TAP_SECONDS)
      this.surprise.record();
  }

  /** Something has come so lately that touches are not heard yet. */
  get isIgnoringTouches(): boolean {
    return !this.surprise.isSettled;
  }

  /** Somebody has heard it, so it may have a second half. */
  recordTap({ location: place }: Touch, window = windowAt(place)): void {
    this.last = { place, time: engine.time, window };
  }

  private land(touch: Touch): void {
    this.isSeries = engine.time - this.lifted < PAUSE;
    const place = touch.location;
    this.count(place);
    if (this.isIgnoringTouches || this.isSecondHalf(place)) {
      touch.stopPropagation();
      return;
    }
    const window = windowAt(place);
    // What only keeps fingers off was not what he meant.
    if (window?.getComponent(Mask)?.isDimming !== false) this.recordTap(touch, window);
  }

  private count(place: Point): void {
    const { rhythm } = this;
    const { time } = engine;
    const goesOn = time - rhythm.time < DOUBLE_TAP_SECONDS && distance(place, rhythm.place) < STRAY;
    this.rhythm = { place, time, since: goesOn ? rhythm.since : time };
  }

  private lift(): void {
    this.takeNumber();
    this.lifted = engine.time;
  }

  /** A touch that opens a window cancels those of other fingers: the number remains that of the first one. */
  private letGo(): void {
    if (this.touch === undefined) this.lift();
  }

  /** Who has missed a button by a little, and touches it now, has seen it all the time. */
  private isSecondHalf(place: Point): boolean {
    const { last } = this;
    if (!last || engine.time - last.time >= DOUBLE_TAP_SECONDS || distance(place, last.place) >= SAME_PLACE)
      return false;
    return windowAt(last.place) !== last.window;
  }
}

/** The page, window or mask that a finger means there: what lies right in a layer of the screen. */
function windowAt(place: Point): Node | undefined {
  const screen = MainUI.instance?.node;
  let window = engine.touches.meantAt(place);
  while (window && window.parent?.parent !== screen) window = window.parent;
  return window;
}
