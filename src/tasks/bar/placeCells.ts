import { clamp } from '#engine/math';
import { DESIGN_SIZE } from '#engine/Screen';

/** Minimum distance from the ends of the strip to its first and last cell. */
const MARGIN = 12;
const GAP = 14;

export interface CellPositions {
  /**
   * x positions of the cells' centers, from the left end of the strip. `orders` and `trailing` contain the same for
   * their cells.
   */
  readonly leading: readonly number[];
  readonly orders: readonly number[];
  readonly trailing: readonly number[];
  /** Width of the strip. */
  readonly width: number;
}

/**
 * Places cells of these widths side by side, from the left edge of the board. If they need more space and the screen is
 * wider than the board, they start further left.
 */
export function placeCells(
  leading: readonly number[],
  orders: readonly number[],
  trailing: readonly number[],
  windowWidth = DESIGN_SIZE.width,
): CellPositions {
  const widths = [...leading, ...orders, ...trailing];
  const needed = widths.reduce((sum, width) => sum + width + GAP, -GAP);
  const spaceBesideBoard = Math.max(0, (windowWidth - DESIGN_SIZE.width) / 2);
  const edge = clamp((windowWidth - needed) / 2, MARGIN, MARGIN + spaceBesideBoard);
  let left = edge;
  const placeCell = (width: number): number => {
    const middle = left + width / 2;
    left += width + GAP;
    return middle;
  };
  const centers = { leading: leading.map(placeCell), orders: orders.map(placeCell), trailing: trailing.map(placeCell) };
  return { ...centers, width: left - GAP + MARGIN };
}
