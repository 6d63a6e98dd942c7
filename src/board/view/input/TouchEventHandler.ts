import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { distance, type Point, ZERO } from '#engine/math';
import { component } from '#engine/metadata';
import { type Touch, TouchEvent, type TouchObserver } from '#engine/Touches';
import { Logger } from '#framework/Logger';
import { ports } from '#framework/ports';
import type { TouchEventProtocol } from './TouchEventProtocol';

/** Design units that a finger may tremble. */
const MAX_TAP_DISTANCE = 10;
const LONG_PRESS_SECONDS = 1.5;
const DOUBLE_CLICK_WAIT_MS = 200;

interface RestingTouch {
  readonly start: Point;
  readonly since: number;
}

/** Turns the touches on its node into taps, drags, long presses and double clicks, and tells its delegate of them. */
@component('TouchEventHandler')
export class TouchEventHandler extends Component implements TouchObserver {
  /** Keeps touches from the nodes beneath and around. */
  blockEvent = false;
  /** Taps wait a moment for a second one. */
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
  /** The finger that the gesture follows. While it drags, others are not heard. */
  private currentTouchId: number | undefined;
  /** Fingers that rested when another one landed, and since when: each may still tap, or begin to drag. */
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

  /** The current finger makes way for another one, unless a tap waits for its second half. */
  private pauseCurrentTouch(): boolean {
    if (this.currentTouchId === undefined || this.stopClickTimer) return false;
    const since = engine.time - this.pressInterval;
    if (this.touchStart) this.restingTouches.set(this.currentTouchId, { start: this.touchStartLocation, since });
    this.clearFlags();
    return true;
  }

  /** One that has rested goes on as the current finger. */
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
      this.forgetClicks();
      this.delegate?.onDragStart?.(this.touchStartLocation);
      // A page may have come in its way.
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
    // The delegate may put this handler to sleep, and hears of the end once.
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

  /** The finger was taken away: it has tapped nothing, and what it dragged is back where it began. */
  private cancelCurrentTouch(): void {
    this.currentTouchId = undefined;
    // An earlier tap still waits for its second one.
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

  /** The wait runs on the wall clock, so that slow frames do not stretch it. */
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

  private forgetClicks(): void {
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
    this.forgetClicks();
  }
}
