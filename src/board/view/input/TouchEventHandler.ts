import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { distance, type Point, ZERO } from '#engine/math';
import { component } from '#engine/metadata';
import { type Touch, TouchEvent, type TouchObserver } from '#engine/Touches';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import type { TouchEventProtocol } from './TouchEventProtocol';

/** The finger may move this far during a tap, in design units. */
const MAX_TAP_DISTANCE = 10;
const LONG_PRESS_SECONDS = 1.5;
const DOUBLE_CLICK_WAIT_MS = 200;

interface RestingTouch {
  readonly start: Point;
  readonly since: number;
}

/** Turns touches on its node into taps, drags, long presses and double clicks, and reports them to its delegate. */
@component('TouchEventHandler')
export class TouchEventHandler extends Component implements TouchObserver {
  /** True if touches must not reach the nodes below this one. The delegate's `letsThrough` can allow exceptions. */
  blockEvent = false;
  /**
   * True if a tap can be part of a double click. Such a tap is reported a little later, because a second one can
   * follow.
   */
  enableDoubleClick = false;
  delegate: TouchEventProtocol | undefined;

  private touchStart = false;
  private touchStartLocation: Point = ZERO;
  private moveDelta: Point = ZERO;
  private notifyDragStarted = false;
  private pressInterval = 0;
  private clickCount = 0;
  private stopClickTimer: (() => void) | undefined;
  private doubleClickStartLocation: Point | undefined;
  /** The finger of the current gesture. During a drag, other fingers are ignored. */
  private currentTouchId: number | undefined;
  /**
   * Fingers that are still on the screen after another finger has become the current one. Each of them can still tap or
   * start a drag.
   */
  private readonly restingTouches = new Map<number, RestingTouch>();

  get isTransparentForTouches(): boolean {
    return !this.blockEvent;
  }

  get isDrag(): boolean {
    return distance(this.moveDelta, ZERO) > MAX_TAP_DISTANCE;
  }

  override onEnable(): void {
    this.registerListeners();
  }

  override onDisable(): void {
    this.unregisterListeners();
    this.restingTouches.clear();
    this.cancelCurrentTouch();
  }

  override onDestroy(): void {
    this.delegate = undefined;
  }

  override update(dt: number): void {
    if (this.touchStart) this.pressInterval += dt;
  }

  private registerListeners(): void {
    this.unregisterListeners();
    this.node.on(TouchEvent.Start, this.onTouchStart, this);
    this.node.on(TouchEvent.Move, this.onTouchMove, this);
    this.node.on(TouchEvent.End, this.onTouchEnd, this);
    this.node.on(TouchEvent.Cancel, this.onTouchCancel, this);
  }

  private unregisterListeners(): void {
    this.node.off(TouchEvent.Start, this.onTouchStart, this);
    this.node.off(TouchEvent.Move, this.onTouchMove, this);
    this.node.off(TouchEvent.End, this.onTouchEnd, this);
    this.node.off(TouchEvent.Cancel, this.onTouchCancel, this);
  }

  private setPropagation(touch: Touch): void {
    if (this.blockEvent && !this.delegate?.letsThrough?.(touch.startLocation)) touch.stopPropagation();
    else touch.isLetThrough = true;
  }

  private onTouchStart(touch: Touch): void {
    this.setPropagation(touch);
    if (this.notifyDragStarted || this.delegate?.acceptsTouches?.() === false) return;
    if (this.currentTouchId !== undefined && !this.pauseCurrentTouch()) return;
    this.currentTouchId = touch.id;
    this.touchStart = true;
    this.touchStartLocation = touch.startLocation;
  }

  /** Moves the current finger to `restingTouches`. Returns false if an earlier tap may still become a double click. */
  private pauseCurrentTouch(): boolean {
    if (this.currentTouchId === undefined || this.stopClickTimer) return false;
    const since = engine.time - this.pressInterval;
    if (this.touchStart) this.restingTouches.set(this.currentTouchId, { start: this.touchStartLocation, since });
    this.clearFlags();
    return true;
  }

  /** Makes a finger from `restingTouches` the current one again. */
  private resumeTouch(id: number): void {
    const finger = this.restingTouches.get(id);
    if (!finger || this.notifyDragStarted || (this.currentTouchId !== undefined && !this.pauseCurrentTouch())) return;
    this.restingTouches.delete(id);
    this.currentTouchId = id;
    this.touchStart = true;
    this.touchStartLocation = finger.start;
    this.pressInterval = engine.time - finger.since;
  }

  private onTouchMove(touch: Touch): void {
    this.setPropagation(touch);
    if (distance(touch.location, touch.startLocation) > MAX_TAP_DISTANCE) this.resumeTouch(touch.id);
    if (!this.touchStart || touch.id !== this.currentTouchId) return;
    const { x, y } = this.touchStartLocation;
    this.moveDelta = { x: touch.location.x - x, y: touch.location.y - y };
    if (!this.isDrag) return;
    if (!this.notifyDragStarted) {
      this.notifyDragStarted = true;
      this.restingTouches.clear();
      this.clearClicks();
      this.delegate?.onDragStart?.(this.touchStartLocation);
      // The touch may have been cancelled during `onDragStart()`.
      if (!this.touchStart) return;
    }
    this.delegate?.onDragMove?.(this.touchStartLocation, touch.location, touch.delta);
  }

  private onTouchEnd(touch: Touch): void {
    this.setPropagation(touch);
    this.resumeTouch(touch.id);
    this.restingTouches.delete(touch.id);
    if (touch.id !== this.currentTouchId) return;
    this.currentTouchId = undefined;
    if (!this.touchStart) return;
    const { location } = touch;
    const dragged = this.notifyDragStarted;
    // Cleared before the delegate is called. The delegate may disable this handler, which would report the end of the
    // drag again.
    this.notifyDragStarted = false;
    if (!dragged && this.pressInterval < LONG_PRESS_SECONDS && this.canBecomeDoubleClick(location)) {
      this.verifyClickEvent(location);
      return;
    }
    try {
      if (dragged) this.delegate?.onDragEnd?.(this.touchStartLocation, location);
      else if (this.pressInterval >= LONG_PRESS_SECONDS) this.delegate?.onLongPress?.(location, this.pressInterval);
      else this.delegate?.onTouch?.(location);
    } finally {
      this.clearFlags();
    }
  }

  private onTouchCancel(touch: Touch): void {
    if (touch.lifted) {
      this.onTouchEnd(touch);
      return;
    }
    this.setPropagation(touch);
    this.restingTouches.delete(touch.id);
    if (touch.id === this.currentTouchId) this.cancelCurrentTouch();
  }

  /** Cancels the current gesture. It does not count as a tap. */
  private cancelCurrentTouch(): void {
    this.currentTouchId = undefined;
    // Does not cancel an earlier tap that may still become a double click.
    if (this.stopClickTimer) return;
    const [dragged, start] = [this.notifyDragStarted, this.touchStartLocation];
    this.clearFlags();
    if (!dragged || !this.isValid) return;
    if (this.delegate?.onDragCancel) this.delegate.onDragCancel(start);
    else this.delegate?.onDragEnd?.(start, start);
  }

  private canBecomeDoubleClick(location: Point): boolean {
    return this.enableDoubleClick && (this.delegate?.canDoubleClick?.(location) ?? true);
  }

  /**
   * Waits for a second tap, and then reports a tap or a double click. Uses the clock instead of frames, so that slow
   * frames don't make the wait longer.
   */
  private verifyClickEvent(location: Point): void {
    this.stopClickTimer?.();
    this.doubleClickStartLocation ??= this.touchStartLocation;
    this.clickCount += 1;
    this.stopClickTimer = ports.clock.after(DOUBLE_CLICK_WAIT_MS, () => {
      const first = this.doubleClickStartLocation ?? location;
      try {
        if (this.clickCount === 2) this.delegate?.onDoubleClick?.(first, location);
        else this.delegate?.onTouch?.(location);
        Logger.debug(`Trigger click count: ${this.clickCount}`);
      } finally {
        this.clearFlags();
      }
    });
  }

  private clearClicks(): void {
    this.stopClickTimer?.();
    this.stopClickTimer = undefined;
    this.clickCount = 0;
    this.doubleClickStartLocation = undefined;
  }

  private clearFlags(): void {
    this.touchStart = false;
    this.touchStartLocation = ZERO;
    this.moveDelta = ZERO;
    this.notifyDragStarted = false;
    this.pressInterval = 0;
    this.clearClicks();
  }
}
