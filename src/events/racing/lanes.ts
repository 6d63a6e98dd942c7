import type { Point } from '#engine/math';

/** The way of one racer: a cubic curve by its four points. */
export type Lane = readonly Point[];

const NOWHERE: Point = { x: 0, y: 0 };

/** Where somebody is who has a share of the points, from 0 to 1. */
export function pointOn([start = NOWHERE, one = start, two = one, end = two]: Lane, share: number): Point {
  const done = Math.min(1, Math.max(0, share));
  const left = 1 - done;
  const along = (axis: 'x' | 'y') =>
    left ** 3 * start[axis] +
    3 * done * left ** 2 * one[axis] +
    3 * done ** 2 * left * two[axis] +
    done ** 3 * end[axis];
  return { x: along('x'), y: along('y') };
}
