/** Of a group. */
export const PLACES = 12;
/** Where the twelve places of a group stand on the way to the next medal: the last on the left, the first on the right. */
export const ROAD = 376;
const STEP = ROAD / (PLACES - 1);

export const placeX = (place: number): number => ROAD / 2 - (place - 1) * STEP;

/** What lies under the places from the first to the last one. */
export function stretchOf(first: number, last: number): { readonly x: number; readonly width: number } {
  return { x: (placeX(first) + placeX(last)) / 2, width: (last - first) * STEP + 36 };
}
