import { Component } from '#engine/Component';
import { distance, type Point, ZERO } from '#engine/math';
import { component } from '#engine/metadata';
import { type Touch, TouchEvent } from '#engine/Touches';
import { Logger } from '#framework/Logger';
import { ports } from '#framework/ports';
import type { TouchEventProtocol } from './TouchEventProtocol';

/** Design units that a finger may tremble. */
const STILL = 10;
const LONG_PRESS = 1.5;
const DOUBLE_CLICK_WAIT = 200;

/** Turns the touches on its node into taps, drags, long presses and double clicks, and tells its delegate of them. */
@component('TouchEventHandler')
export class TouchEventHandler extends Component {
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
  /** The finger that the gesture follows; others are not heard until it has left. */
  private currentTouchId: number | undefined;

  get isDrag(): boolean {
    return distance(this.moveDelta, ZERO) > STILL;
  }

  override onEnable(): void {
    this.registerListeners();
  }

  override onDisable(): void {
    this.unregisterListeners();
    this.letGo();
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

  private route(touch: Touch): void {
    if (this.blockEvent && !this.delegate?.letsThrough?.(touch.startLocation)) touch.stopPropagation();
    else touch.passes = true;
  }

  private onTouchStart(touch: Touch): void {
    this.route(touch);
    if (this.currentTouchId !== undefined || this.delegate?.hearsTouches?.() === false) return;
    this.currentTouchId = touch.id;
    this.touchStart = true;
    this.touchStartLocation = touch.startLocation;
  }

  private onTouchMove(touch: Touch): void {
    this.route(touch);
    if (!this.touchStart || touch.id !== this.currentTouchId) return;
    const { x, y } = this.touchStartLocation;
    this.moveDelta = { x: touch.location.x - x, y: touch.location.y - y };
    if (!this.isDrag) return;
    if (!this.notifyDragStarted) {
      this.notifyDragStarted = true;
      this.forgetClicks();
      this.delegate?.onDragStart?.(this.touchStartLocation);
      // A page may have come in its way.
      if (!this.touchStart) return;
    }
    this.delegate?.onDragMove?.(this.touchStartLocation, touch.location, touch.delta);
  }

  private onTouchEnd(touch: Touch): void {
    this.route(touch);
    if (touch.id !== this.currentTouchId) return;
    this.currentTouchId = undefined;
    if (!this.touchStart) return;
    const { location } = touch;
    const dragged = this.notifyDragStarted;
    // The delegate may put this handler to sleep, and hears of the end once.
    this.notifyDragStarted = false;
    if (!dragged && this.pressInterval < LONG_PRESS && this.waitsForSecond(location)) {
      this.verifyClickEvent(location);
      return;
    }
    try {
      if (dragged) this.delegate?.onDragEnd?.(this.touchStartLocation, location);
      else if (this.pressInterval >= LONG_PRESS) this.delegate?.onLongPress?.(location, this.pressInterval);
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
    this.route(touch);
    if (touch.id === this.currentTouchId) this.letGo();
  }

  /** The finger was taken away: it has tapped nothing, and what it dragged is back where it began. */
  private letGo(): void {
    this.currentTouchId = undefined;
    // An earlier tap still waits for its second one.
    if (this.stopClickTimer) return;
    const [dragged, start] = [this.notifyDragStarted, this.touchStartLocation];
    this.clearFlags();
    if (dragged && this.isValid) this.delegate?.onDragEnd?.(start, start);
  }

  private waitsForSecond(location: Point): boolean {
    return this.enableDoubleClick && (this.delegate?.canDoubleClick?.(location) ?? true);
  }

  /** The wait runs on the wall clock, so that slow frames do not stretch it. */
  private verifyClickEvent(location: Point): void {
    this.stopClickTimer?.();
    this.doubleClickStartLocation ??= this.touchStartLocation;
    this.clickCount += 1;
    this.stopClickTimer = ports.clock.after(DOUBLE_CLICK_WAIT, () => {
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
