// Helpers for positions. By default, a node is positioned from the middle of its parent, with y pointing up. Designs
// measure from the upper left corner.

export type Spot = readonly [x: number, y: number];

/**
 * Converts positions in a design to positions of nodes. In a panel of 630 x 676, `within(630, 676)(315, 92)` is 315 to
 * the right of the upper left corner and 92 below it.
 */
export const within =
  (width: number, height: number) =>
  (left: number, top: number): Spot => [left - width / 2, height / 2 - top];

/** Returns the positions of `count` elements of the same size, in a row or column whose middle is 0. */
export const spread = (count: number, size: number, gap: number): readonly number[] =>
  Array.from({ length: count }, (_, i) => (i - (count - 1) / 2) * (size + gap));

/** Positions of the cells of a grid whose middle is 0, row by row from the upper left. */
export function grid(
  columns: number,
  rows: number,
  [width, height]: readonly [width: number, height: number],
  gap: number,
): readonly Spot[] {
  const across = spread(columns, width, gap);
  return spread(rows, height, gap).flatMap((y) => across.map((x): Spot => [x, -y]));
}
