/** Of a group. */
export const GROUP_SIZE = 12;
/** Where the twelve places of a group stand on the way to the next medal: the last on the left, the first on the right. */
export const ROAD_WIDTH = 376;
const PLACE_DISTANCE = ROAD_WIDTH / (GROUP_SIZE - 1);

export const placeX = (place: number): number => ROAD_WIDTH / 2 - (place - 1) * PLACE_DISTANCE;

/** What lies under the places from the first to the last one. */
export function zoneArea(first: number, last: number): { readonly x: number; readonly width: number } {
  return { x: (placeX(first) + placeX(last)) / 2, width: (last - first) * PLACE_DISTANCE + 36 };
}
