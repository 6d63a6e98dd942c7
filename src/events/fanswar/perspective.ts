/** Places on the road of titles are this far apart for a finger. */
export const TITLE_DISTANCE = 300;
/** The road ends here. */
export const ROAD_LENGTH = 1700;

const [NEAREST_HEIGHT, MAX_RISE, SHRINK_FACTOR] = [-330, 1080, 0.28];

/** Between these it can be seen. */
const [MIN_DISTANCE, MAX_DISTANCE] = [-0.3, 8];

export interface Spot {
  readonly x: number;
  readonly height: number;
  readonly scale: number;
}

/** Where a place of the road shows, when somebody has walked so far; nothing when it lies behind him, or too far ahead. */
export function screenPositionOf(place: number, walked: number): Spot | undefined {
  const distance = place - 1 - walked / TITLE_DISTANCE;
  if (distance < MIN_DISTANCE || distance > MAX_DISTANCE) return undefined;
  const scale = 1 / (1 + SHRINK_FACTOR * distance);
  return { x: (place % 2 ? -1 : 1) * 130 * scale, height: NEAREST_HEIGHT + MAX_RISE * (1 - scale), scale };
}

export const limitToRoad = (distance: number): number => Math.min(ROAD_LENGTH, Math.max(0, distance));
