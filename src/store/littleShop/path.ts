import type { Point } from '#engine/math';

/*
 * Positions of the goods in the little shop: two in each row, every second row from right to left. The prefab uses the
 * same positions.
 */

export const CELL = { width: 284, height: 222 } as const;
const COLUMN_DISTANCE = 316;
export const ROW_DISTANCE = 244;
const TOP_MARGIN = 16;

export function cellPosition(index: number): Point {
  const row = Math.floor(index / 2);
  const isRight = row % 2 ? index % 2 === 0 : index % 2 === 1;
  return {
    x: isRight ? COLUMN_DISTANCE / 2 : -COLUMN_DISTANCE / 2,
    y: -ROW_DISTANCE * row - CELL.height / 2 - TOP_MARGIN,
  };
}

/** Returns the position and the angle of the arrow from the goods at `index` to the next goods. */
export function arrowPosition(index: number): Point & { readonly angle: number } {
  const [a, b] = [cellPosition(index), cellPosition(index + 1)];
  const angle = a.y !== b.y ? -90 : a.x < b.x ? 0 : 180;
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, angle };
}
