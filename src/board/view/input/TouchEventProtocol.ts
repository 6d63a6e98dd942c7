import type { Point } from '#engine/math';

/** Receives the gestures of a `TouchEventHandler`. Positions are in world coordinates. */
export interface TouchEventProtocol {
  /** Returns false if a new touch must be ignored. If this is missing, all touches are accepted. */
  acceptsTouches?(): boolean;
  /** Returns true if a touch that starts here must also reach the nodes below, although `blockEvent` is set. */
  letsThrough?(start: Point): boolean;
  /** Called for a tap. `point` is where the finger has left the screen. */
  onTouch?(point: Point): void;
  /** Called at the end of a gesture that took at least 1.5 seconds and was not a drag. */
  onLongPress?(point: Point, seconds: number): void;
  /** Returns false if a tap at `point` must be reported at once, without waiting for a double click. */
  canDoubleClick?(point: Point): boolean;
  onDoubleClick?(first: Point, second: Point): void;
  onDragStart?(start: Point): void;
  /** `delta` is the movement since the finger's previous event. */
  onDragMove?(start: Point, current: Point, delta: Point): void;
  onDragEnd?(start: Point, end: Point): void;
  /**
   * Called if a drag was interrupted, so that the dragged item must return. If this is missing, `onDragEnd(start,
   * start)` is called instead.
   */
  onDragCancel?(start: Point): void;
}
