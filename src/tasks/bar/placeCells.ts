import { clamp } from '#engine/math';
import { DESIGN_SIZE } from '#engine/Screen';

/** From the screen's edge to the first cell, and between two. */
const MARGIN = 12;
const GAP = 14;

export interface CellPositions {
  /** The middles of the cells from the left end of the strip. */
  readonly leading: readonly number[];
  readonly orders: readonly number[];
  readonly trailing: readonly number[];
  /** Of the whole strip. */
  readonly width: number;
}

/**
 * Lays cells of these widths side by side: buttons and entrances, the orders, what follows them. In a window that is
 * wider than the board, few of them begin above the board's edge, and more take the room beside it.
 */
export function placeCells(
  leading: readonly number[],
  orders: readonly number[],
  trailing: readonly number[],
  window = DESIGN_SIZE.width,
): CellPositions {
  const widths = [...leading, ...orders, ...trailing];
  const needed = widths.reduce((sum, width) => sum + width + GAP, -GAP);
  const beside = Math.max(0, (window - DESIGN_SIZE.width) / 2);
  const edge = clamp((window - needed) / 2, MARGIN, MARGIN + beside);
  let left = edge;
  const place = (width: number): number => {
    const middle = left + width / 2;
    left += width + GAP;
    return middle;
  };
  const places = { leading: leading.map(place), orders: orders.map(place), trailing: trailing.map(place) };
  return { ...places, width: left - GAP + MARGIN };
}
