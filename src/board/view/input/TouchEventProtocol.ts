import type { Point } from '#engine/math';

/** What a `TouchEventHandler` tells its delegate; points are places on the screen in design units. */
export interface TouchEventProtocol {
  /** Whether a finger that lands now is meant for it; without an answer it is. */
  acceptsTouches?(): boolean;
  /** Although touches end here, one that landed there also reaches what lies below. */
  letsThrough?(start: Point): boolean;
  /** A tap, at the place where the finger left. */
  onTouch?(point: Point): void;
  /** Told when the finger leaves after at least 1.5 seconds. */
  onLongPress?(point: Point, seconds: number): void;
  /** Whether a tap here may be the first of two, so that it has to wait. */
  canDoubleClick?(point: Point): boolean;
  onDoubleClick?(first: Point, second: Point): void;
  onDragStart?(start: Point): void;
  /** `delta` is the movement since the finger's previous event. */
  onDragMove?(start: Point, current: Point, delta: Point): void;
  onDragEnd?(start: Point, end: Point): void;
  /** The finger was taken away: what it dragged goes home. Without this the drag ends where it began. */
  onDragCancel?(start: Point): void;
}
