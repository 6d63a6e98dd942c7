import { Component } from '../Component';
import { engine } from '../Engine';
import { type Easing, ease } from '../easing';
import { clamp, lerp, type Point, type Size, ZERO } from '../math';
import { component, stored } from '../metadata';
import type { Node } from '../Node';
import { type Touch, TouchEvent } from '../Touches';
import { ScrollAxis } from './ScrollAxis';

/** Sent on the node of a scroll view, with the view; also while code scrolls it. */
export const ScrollEvent = { Began: 'scroll-began', Scrolling: 'scrolling', Ended: 'scroll-ended' } as const;

/** How an awaited scroll ended. */
export type ScrollEnd = 'finished' | 'stopped';

interface ScrollAnimation {
  readonly from: Point;
  readonly to: Point;
  readonly time: number;
  readonly easing: Easing;
  readonly resolve: (end: ScrollEnd) => void;
  elapsed: number;
}

/** Screen pixels that a finger moves before the list takes its touch from the buttons inside. */
const DRAG_DISTANCE = 10;
/** Seconds that a turn of the wheel takes. */
const WHEEL_SECONDS = 0.12;
/** Design units a second above which a touch only stops the list and presses nothing. */
const FAST_SPEED = 150;

/**
 * Moves a content node behind its parent, the view, with a finger or by code. Offsets are measured from the content's
 * left top: { x: 0, y: 0 } shows its beginning, `maxOffset` its end.
 */
@component('ScrollView')
export class ScrollView extends Component {
  @stored content: Node | undefined = undefined;
  @stored horizontal = false;
  @stored vertical = true;
  /** Goes on after the finger has left. */
  @stored inertia = true;
  /** May be drawn over its edges, and springs back. */
  @stored elastic = true;

  private readonly axes = { x: new ScrollAxis(), y: new ScrollAxis() };
  private touch: { readonly id: number; start: Point; readonly from: Point; owned: boolean } | undefined;
  private travel: ScrollAnimation | undefined;
  private isMoving = false;
  protected isByHand = false;
  /** How much was to be seen in the last frame. */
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

  /** A finger draws it, has thrown it or turns the wheel; else code moves it. */
  get isScrolledByHand(): boolean {
    return this.isMoving && this.isByHand;
  }

  get isTouched(): boolean {
    return this.touch !== undefined;
  }

  /** How far the content's left edge lies left of the view's, and its top edge above the view's. */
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

  /** Design units a second, of the offset. */
  get speed(): Point {
    return { x: this.axes.x.velocity, y: this.axes.y.velocity };
  }

  /**
   * Scrolls to an offset within its bounds, at once or in `time` seconds; an axis left out stays. A finger that holds
   * the content lets go.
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

  /** A wheel moves it: most wheels turn up and down only, also over what lies across. False when all is to be seen. */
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

  /** Stands still where it is. */
  stop(): void {
    this.stopMotion();
    if (!this.touch?.owned) this.endMoving();
  }

  override onEnable(): void {
    // The capture phase comes before the buttons inside, which keep their touches to themselves.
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

  /** A content that has shrunk, or has just got its size, does not stay out of bounds. */
  override lateUpdate(): void {
    this.checkViewSize();
    if (this.isMoving || this.touch || !this.content) return;
    const { x, y } = this.offset;
    const most = this.maxOffset;
    this.setOffset(this.keepFixedAxes({ x, y }, { x: clamp(x, 0, most.x), y: clamp(y, 0, most.y) }));
  }

  /** Lists make only the rows in sight: a view that has grown with its screen needs more of them. */
  private checkViewSize(): void {
    const { lastViewSize, view } = this;
    if (!view || (lastViewSize?.width === view.width && lastViewSize.height === view.height)) return;
    this.lastViewSize = { width: view.width, height: view.height };
    if (lastViewSize) this.node.emit(ScrollEvent.Scrolling, this);
  }

  // One touch may come twice, from the capture phase and from the node itself.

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
      // What it took to tell a drag from a tap does not move the content, or it would jump.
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

  /** The finger has gone. */
  protected onReleased(): void {
    if (this.isMoving) this.moveByInertia(0);
  }

  /** A list takes what moves along it and leaves the rest to others; one that shows all it has takes nothing. */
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

  /** The axes along which nothing scrolls stay as they were laid out. */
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
