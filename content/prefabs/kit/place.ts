// Where things stand. Nodes are placed from the middle of their parent, y up; drawings are measured from the left top.

export type Spot = readonly [x: number, y: number];

/** `const at = within(630, 676)`; `at(315, 92)` is 315 right of and 92 below the left top of a box of that size. */
export const within =
  (width: number, height: number) =>
  (left: number, top: number): Spot => [left - width / 2, height / 2 - top];

/** The middles of things of one size in a row (or column) around 0. */
export const spread = (count: number, size: number, gap: number): readonly number[] =>
  Array.from({ length: count }, (_, i) => (i - (count - 1) / 2) * (size + gap));

/** The middles of cells, row by row from the left top, around the middle. */
export function grid(
  columns: number,
  rows: number,
  [width, height]: readonly [width: number, height: number],
  gap: number,
): readonly Spot[] {
  const across = spread(columns, width, gap);
  return spread(rows, height, gap).flatMap((y) => across.map((x): Spot => [x, -y]));
}
