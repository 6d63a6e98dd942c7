import type { Point } from '#engine/math';
import { clamp } from '#engine/math';

/** The path of a racer: the four points of a cubic Bézier curve. */
export type Lane = readonly Point[];

const NOWHERE: Point = { x: 0, y: 0 };

/** Returns the position on a lane. `share` is the progress from 0 to 1. */
export function positionOnLane([start = NOWHERE, one = start, two = one, end = two]: Lane, share: number): Point {
  const done = clamp(share, 0, 1);
  const left = 1 - done;
  const along = (axis: 'x' | 'y') =>
    left ** 3 * start[axis] +
    3 * done * left ** 2 * one[axis] +
    3 * done ** 2 * left * two[axis] +
    done ** 3 * end[axis];
  return { x: along('x'), y: along('y') };
}
