/*
 * Stands between the touch handler on the board's node and the object that reacts to gestures. The
 * handler reports touches in world coordinates; this layer converts each position and passes the
 * gesture to `delegate`. Without a delegate, touches are refused and gestures have no effect. The
 * layer also switches the handler on and off, and decides when it looks for double clicks.
 */
import type { Point } from '#engine/math';
import { Logger } from '#framework/host/Logger';
import { TouchEventHandler } from '../view/input/TouchEventHandler';
import { GameBoardLayer } from '../view/layers/GameBoardLayer';

/** Receives the gestures on a board. Positions are in board coordinates. */
export interface BoardGestures {
  acceptsTouches(): boolean;
  onTouch(point: Point): void;
  canDoubleClick(point: Point): boolean;
  onDoubleClick(first: Point, second: Point): void;
  onDragStart(start: Point): void;
  onDragMove(start: Point, current: Point, delta: Point): void;
  onDragEnd(start: Point, end: Point): void;
  onDragCancel(start: Point): void;
}

/** Receives the touches on a board, and converts them to board coordinates. */
export class GameBoardTouchLayer extends GameBoardLayer {
  delegate: BoardGestures | undefined;
  private handler: TouchEventHandler | undefined;

  override onInit(): void {
    this.handler = this.boundNode.getComponent(TouchEventHandler);
    // Fails at once, because otherwise the board would open but silently ignore all touches.
    if (!this.handler) throw new Error('The touch layer of the board has no TouchEventHandler.');
    this.handler.enabled = true;
    this.handler.delegate = this;
  }

  override onDestroy(): void {
    // Gestures that still arrive after this are dropped by the `?.` calls below.
    this.delegate = undefined;
  }

  override pause(): void {
    if (this.handler) this.handler.enabled = false;
  }

  override resume(): void {
    if (this.handler) this.handler.enabled = true;
  }

  /** True if touches on this board must not reach what is below it. */
  set blocksBeneath(blocks: boolean) {
    if (this.handler) this.handler.blockEvent = blocks;
  }

  acceptsTouches(): boolean {
    return this.delegate?.acceptsTouches() ?? false;
  }

  considerDoubleClick(): void {
    Logger.debug('Make double click into consideration.');
    if (this.handler) this.handler.enableDoubleClick = true;
  }

  ignoreDoubleClick(): void {
    Logger.debug('Ignore double click.');
    if (this.handler) this.handler.enableDoubleClick = false;
  }

  onTouch(point: Point): void {
    this.delegate?.onTouch(this.transformPositionToLocal(point));
  }

  canDoubleClick(point: Point): boolean {
    return this.delegate?.canDoubleClick(this.transformPositionToLocal(point)) ?? false;
  }

  onDoubleClick(first: Point, second: Point): void {
    this.delegate?.onDoubleClick(this.transformPositionToLocal(first), this.transformPositionToLocal(second));
  }

  onDragStart(start: Point): void {
    // A drag cancels the wait for a double click. `BoardSelection.select()` enables it again for a
    // suitable cell.
    this.ignoreDoubleClick();
    this.delegate?.onDragStart(this.transformPositionToLocal(start));
  }

  onDragMove(start: Point, current: Point, delta: Point): void {
    // `delta` is a distance, not a position, so the shift of the origin doesn't apply to it and it
    // is passed on as it is.
    this.delegate?.onDragMove(this.transformPositionToLocal(start), this.transformPositionToLocal(current), delta);
  }

  onDragEnd(start: Point, end: Point): void {
    this.ignoreDoubleClick();
    this.delegate?.onDragEnd(this.transformPositionToLocal(start), this.transformPositionToLocal(end));
  }

  onDragCancel(start: Point): void {
    this.ignoreDoubleClick();
    this.delegate?.onDragCancel(this.transformPositionToLocal(start));
  }

  /** Converts a position from world coordinates to board coordinates. */
  transformPositionToLocal(point: Point): Point {
    const node = this.boundNode;
    const { x, y } = node.toLocal(point);
    // `toLocal()` measures from the anchor, but board coordinates start at a corner. With a width
    // of 700 and an anchor of 0.5, a local x of -350 becomes 0, and 0 becomes 350.
    return { x: x + node.width * node.anchorX, y: y + node.height * node.anchorY };
  }
}
