import type { Point } from '#engine/math';

/* Where the goods of the little shop stand: two in a row, every other row from right to left. Its template says it, too. */

export const CELL = { width: 284, height: 222 } as const;
const ACROSS = 316;
export const DOWN = 244;
/** Room for the mark on a goods of the first row. */
const TOP = 16;

export function spot(index: number): Point {
  const row = Math.floor(index / 2);
  const isRight = row % 2 ? index % 2 === 0 : index % 2 === 1;
  return { x: isRight ? ACROSS / 2 : -ACROSS / 2, y: -DOWN * row - CELL.height / 2 - TOP };
}

/** The arrow from a goods to the next. */
export function onward(index: number): Point & { readonly angle: number } {
  const [a, b] = [spot(index), spot(index + 1)];
  const angle = a.y !== b.y ? -90 : a.x < b.x ? 0 : 180;
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, angle };
}
