export const GROUP_SIZE = 12;
/**
 * Width of the line that shows the places of a group. The first place is at its right end, the last place at its left
 * end.
 */
export const ROAD_WIDTH = 376;
const PLACE_DISTANCE = ROAD_WIDTH / (GROUP_SIZE - 1);

export const placeX = (place: number): number => ROAD_WIDTH / 2 - (place - 1) * PLACE_DISTANCE;

/** Returns the center and the width of the area that contains the places from `first` to `last`. */
export function zoneArea(first: number, last: number): { readonly x: number; readonly width: number } {
  return { x: (placeX(first) + placeX(last)) / 2, width: (last - first) * PLACE_DISTANCE + 36 };
}
