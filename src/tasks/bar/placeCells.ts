/** From the screen's edge to the first cell, and between two. */
const EDGE = 12;
const GAP = 14;

export interface BarPlaces {
  /** The middles of the cells from the left end of the strip. */
  readonly leading: readonly number[];
  readonly orders: readonly number[];
  readonly trailing: readonly number[];
  /** Of the whole strip. */
  readonly width: number;
}

/** Lays cells of these widths side by side: buttons and entrances, the orders, what follows them. */
export function placeCells(
  leading: readonly number[],
  orders: readonly number[],
  trailing: readonly number[],
): BarPlaces {
  let left = EDGE;
  const place = (width: number): number => {
    const middle = left + width / 2;
    left += width + GAP;
    return middle;
  };
  const places = { leading: leading.map(place), orders: orders.map(place), trailing: trailing.map(place) };
  return { ...places, width: left - GAP + EDGE };
}
