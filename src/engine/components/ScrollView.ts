import { Component } from '../Component';
import { engine } from '../Engine';
import { type Easing, ease } from '../easing';
import { clamp, lerp, type Point, type Size, ZERO } from '../math';
import { component, stored } from '../metadata';
import type { Node } from '../Node';
import { type Touch, TouchEvent } from '../Touches';
import { ScrollAxis } from './ScrollAxis';

/** Events that a `ScrollView` sends on its node, with itself as the argument. The player or code can cause them. */
export const ScrollEvent = { Began: 'scroll-began', Scrolling: 'scrolling', Ended: 'scroll-ended' } as const;

/** Result of `scrollTo()`: "stopped" if the animation has ended early. */
export type ScrollEnd = 'finished' | 'stopped';

interface ScrollAnimation {
  readonly from: Point;
  readonly to: Point;
  readonly time: number;
  readonly easing: Easing;
  readonly resolve: (end: ScrollEnd) => void;
  elapsed: number;
}

/**
 * A touch that moves further than this can scroll the list, and then presses no button inside. In screen units, such as
 * CSS pixels.
 */
const DRAG_DISTANCE = 10;
/** Duration in seconds of the movement for one turn of the mouse wheel. */
const WHEEL_SECONDS = 0.12;
/**
 * If the list moves faster than this after a swipe, a touch stops it and presses no button. In design units per second.
 */
const FAST_SPEED = 150;

/**
 * Scrolls the node `content` inside its parent, by touch or by code.
 * Offsets are in design units: { x: 0, y: 0 } shows the top left of the content, and `maxOffset` the bottom right.
 */
@component('ScrollView')
export class ScrollView extends Component {
  @stored content: Node | undefined = undefined;
  @stored horizontal = false;
  @stored vertical = true;
  /** True to continue the movement after the finger is lifted. */
  @stored inertia = true;
  /** True if the content can be dragged over its end. It moves back afterwards. */
  @stored elastic = true;

  private readonly axes = { x: new ScrollAxis(), y: new ScrollAxis() };
  private touch: { readonly id: number; start: Point; readonly from: Point; owned: boolean } | undefined;
  private travel: ScrollAnimation | undefined;
  private isMoving = false;
  protected isByHand = false;
  /** Size of `view` in the last frame, to notice when it changes. */
  private lastViewSize: Size | undefined;
  private readonly listeners = [
    [TouchEvent.Start, (touch: Touch) => this.onTouchBegan(touch)],
    [TouchEvent.Move, (touch: Touch) => this.onTouchMoved(touch)],
    [TouchEvent.End, (touch: Touch) => this.onTouchEnded(touch)],
    [TouchEvent.Cancel, (touch: Touch) => this.onTouchCancelled(touch)],
  ] as const;

  get view(): Node | undefined {
    return this.content?.parent;
  }

  get isScrolling(): boolean {
    return this.isMoving;
  }

  /** True while the list moves because of a touch or the mouse wheel, and false if code has started the movement. */
  get isScrolledByHand(): boolean {
    return this.isMoving && this.isByHand;
  }

  get isTouched(): boolean {
    return this.touch !== undefined;
  }

  /** Distance in design units by which the content is scrolled to the left and upward. */
  get offset(): Point {
    const { content, view } = this;
    if (!content || !view) return ZERO;
    const inner = content.bounds;
    const outer = view.bounds;
    return {
      x: outer.x - (content.x + inner.x * content.scaleX),
      y: content.y + inner.top * content.scaleY - outer.top,
    };
  }

  get maxOffset(): Point {
    const { content, view } = this;
    if (!content || !view) return ZERO;
    return {
      x: Math.max(0, content.width * content.scaleX - view.width),
      y: Math.max(0, content.height * content.scaleY - view.height),
    };
  }

  /** Speed of the content after a swipe, in design units per second. 0 during a drag and while code scrolls. */
  get speed(): Point {
    return { x: this.axes.x.velocity, y: this.axes.y.velocity };
  }

  /**
   * Scrolls to an offset, or to the nearest possible one, immediately or in `time` seconds. A missing x or y stays as
   * it is. If the player is dragging the list, the drag ends.
   */
  scrollTo(offset: Partial<Point>, time = 0, easing: Easing = 'quadOut'): Promise<ScrollEnd> {
    this.isByHand = false;
    return this.animateTo(offset, time, easing);
  }

  private animateTo(offset: Partial<Point>, time: number, easing: Easing): Promise<ScrollEnd> {
    this.stopMotion();
    this.touch = undefined;
    const from = this.offset;
    const most = this.maxOffset;
    const to = this.keepFixedAxes(from, {
      x: clamp(offset.x ?? from.x, 0, most.x),
      y: clamp(offset.y ?? from.y, 0, most.y),
    });
    if (time <= 0 || !this.state.running) {
      this.setOffset(to);
      this.endMoving();
      return Promise.resolve('finished');
    }
    return new Promise((resolve) => {
      this.travel = { from, to, time, easing, resolve, elapsed: 0 };
      this.startMoving();
    });
  }

  /**
   * Scrolls by the movement of a mouse wheel. Vertical movement also scrolls horizontal lists, because most wheels have
   * only one direction. Returns false if there is nothing to scroll.
   */
  scrollByWheel({ x, y }: Point): boolean {
    const most = this.maxOffset;
    const upward = this.vertical && most.y > 0;
    const across = this.horizontal && most.x > 0;
    if (!upward && !across) return false;
    const from = this.travel?.to ?? this.offset;
    this.isByHand = true;
    void this.animateTo({ x: from.x + (upward ? x : x || y), y: from.y + y }, WHEEL_SECONDS, 'quadOut');
    return true;
  }

  /** Stops an animation or a swipe at the current offset. */
  stop(): void {
    this.stopMotion();
    if (!this.touch?.owned) this.endMoving();
  }

  override onEnable(): void {
    // Listens in the capture phase too, because buttons inside the list do not forward their touches.
    for (const [type, listener] of this.listeners) {
      this.node.on(type, listener, this, true);
      this.node.on(type, listener, this);
    }
  }

  override onDisable(): void {
    for (const [type, listener] of this.listeners) this.node.off(type, listener, this);
    this.touch = undefined;
    this.stop();
  }

  override update(dt: number): void {
    if (this.touch) this.recordDrag();
    else if (!this.isMoving) return;
    else if (this.travel) this.advance(this.travel, dt);
    else this.moveByInertia(dt);
  }

  /** Corrects an offset outside of the content, for example after rows were removed. */
  override lateUpdate(): void {
    this.checkViewSize();
    if (this.isMoving || this.touch || !this.content) return;
    const { x, y } = this.offset;
    const most = this.maxOffset;
    this.setOffset(this.keepFixedAxes({ x, y }, { x: clamp(x, 0, most.x), y: clamp(y, 0, most.y) }));
  }

  /** Sends `Scrolling` if the size of the view has changed, so that lists create the rows that have become visible. */
  private checkViewSize(): void {
    const { lastViewSize, view } = this;
    if (!view || (lastViewSize?.width === view.width && lastViewSize.height === view.height)) return;
    this.lastViewSize = { width: view.width, height: view.height };
    if (lastViewSize) this.node.emit(ScrollEvent.Scrolling, this);
  }

  // A touch event can call the `onTouch...` methods twice: in the capture phase, and for the node itself. So they must
  // allow a second call.

  onTouchBegan(touch: Touch): void {
    if (this.touch) return;
    const flying = Math.hypot(this.axes.x.velocity, this.axes.y.velocity) > FAST_SPEED;
    this.touch = { id: touch.id, start: touch.location, from: this.offset, owned: false };
    this.stopMotion();
    if (flying) this.takeOver(touch);
  }

  onTouchMoved(touch: Touch): void {
    const held = this.touch;
    if (held?.id !== touch.id) return;
    if (!held.owned) {
      if (!this.shouldTakeOver(touch)) return;
      this.takeOver(touch);
      // Subtracts the distance that was needed to recognise the drag. Otherwise the content would jump.
      const spent = Math.min(1, DRAG_DISTANCE / touch.travel);
      const { x, y } = held.start;
      held.start = { x: x + (touch.location.x - x) * spent, y: y + (touch.location.y - y) * spent };
      this.startMoving();
    }
    const scale = this.node.worldTransform;
    const pulled = {
      x: held.from.x - (touch.location.x - held.start.x) / (scale.a || 1),
      y: held.from.y + (touch.location.y - held.start.y) / (scale.d || 1),
    };
    const most = this.maxOffset;
    const to = {
      x: this.limitDrag(pulled.x, most.x, this.view?.width ?? 0),
      y: this.limitDrag(pulled.y, most.y, this.view?.height ?? 0),
    };
    this.setOffset(this.keepFixedAxes(this.offset, to));
    this.recordDrag();
  }

  onTouchEnded(touch: Touch): void {
    const held = this.touch;
    if (held?.id !== touch.id) return;
    this.touch = undefined;
    if (held.owned && this.inertia) {
      if (this.horizontal) this.axes.x.release(engine.time);
      if (this.vertical) this.axes.y.release(engine.time);
    }
    this.onReleased();
  }

  onTouchCancelled(touch: Touch): void {
    this.onTouchEnded(touch);
  }

  /** Called when the finger is lifted or the touch is cancelled. */
  protected onReleased(): void {
    if (this.isMoving) this.moveByInertia(0);
  }

  /**
   * True if the finger has moved far enough in a direction in which the list can scroll. Other touches are left to the
   * nodes around and inside the list.
   */
  private shouldTakeOver({ screen, startScreen }: Touch): boolean {
    const x = Math.abs(screen.x - startScreen.x);
    const y = Math.abs(screen.y - startScreen.y);
    const most = this.maxOffset;
    const across = this.horizontal && most.x > 0;
    const upward = this.vertical && most.y > 0;
    if (across && upward) return Math.hypot(x, y) > DRAG_DISTANCE;
    return across ? x > DRAG_DISTANCE && x >= y : upward && y > DRAG_DISTANCE && y >= x;
  }

  private stopMotion(): void {
    this.axes.x.stopMoving();
    this.axes.y.stopMoving();
    const travel = this.travel;
    this.travel = undefined;
    travel?.resolve('stopped');
  }

  private recordDrag(): void {
    const { x, y } = this.offset;
    this.axes.x.recordDrag(x, engine.time);
    this.axes.y.recordDrag(y, engine.time);
  }

  private takeOver(touch: Touch): void {
    if (!this.touch) return;
    this.touch.owned = true;
    this.isByHand = true;
    engine.touches.takeOver(touch, this.node);
  }

  private limitDrag(pulled: number, most: number, viewLength: number): number {
    return this.elastic ? ScrollAxis.dampedOffset(pulled, most, viewLength) : clamp(pulled, 0, most);
  }

  private advance(travel: ScrollAnimation, dt: number): void {
    travel.elapsed += dt;
    const ratio = Math.min(1, travel.elapsed / travel.time);
    const eased = ease(travel.easing, ratio);
    const { from, to } = travel;
    this.setOffset({ x: lerp(from.x, to.x, eased), y: lerp(from.y, to.y, eased) });
    if (ratio < 1 || this.travel !== travel) return;
    this.travel = undefined;
    this.endMoving();
    travel.resolve('finished');
  }

  private moveByInertia(dt: number): void {
    const from = this.offset;
    const most = this.maxOffset;
    const next = { x: this.axes.x.step(from.x, most.x, dt), y: this.axes.y.step(from.y, most.y, dt) };
    const to = this.elastic ? next : { x: clamp(next.x, 0, most.x), y: clamp(next.y, 0, most.y) };
    if (to.x !== next.x) this.axes.x.stopMoving();
    if (to.y !== next.y) this.axes.y.stopMoving();
    this.setOffset(this.keepFixedAxes(from, to));
    const across = this.horizontal && this.axes.x.isMoving(to.x, most.x);
    const upward = this.vertical && this.axes.y.isMoving(to.y, most.y);
    if (!across && !upward) this.endMoving();
  }

  /** Returns `to`, but keeps the value of `from` for an axis that cannot be scrolled. */
  private keepFixedAxes(from: Point, to: Point): Point {
    return { x: this.horizontal ? to.x : from.x, y: this.vertical ? to.y : from.y };
  }

  private startMoving(): void {
    if (this.isMoving) return;
    this.isMoving = true;
    this.node.emit(ScrollEvent.Began, this);
  }

  private endMoving(): void {
    if (!this.isMoving) return;
    this.isMoving = false;
    this.node.emit(ScrollEvent.Ended, this);
  }

  private setOffset(to: Point): void {
    const { content } = this;
    const from = this.offset;
    if (!content || (to.x === from.x && to.y === from.y)) return;
    content.position = { x: content.x - (to.x - from.x), y: content.y + (to.y - from.y) };
    this.node.emit(ScrollEvent.Scrolling, this);
  }
}
