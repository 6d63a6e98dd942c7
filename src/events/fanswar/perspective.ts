import { clamp } from '#engine/math';

/** The finger must move this far to get from one title to the next. */
export const TITLE_DISTANCE = 300;
export const ROAD_LENGTH = 1700;

const [NEAREST_HEIGHT, MAX_RISE, SHRINK_FACTOR] = [-330, 1080, 0.28];

/** Titles between these distances from the player are visible. 1 is the distance between two titles. */
const [MIN_DISTANCE, MAX_DISTANCE] = [-0.3, 8];

export interface ScreenPosition {
  readonly x: number;
  readonly height: number;
  readonly scale: number;
}

/**
 * Returns the position and scale of a title or line at `roadPosition` on the road, after the player has moved by
 * `walkedDistance`. undefined if it is not visible.
 */
export function screenPositionOf(roadPosition: number, walkedDistance: number): ScreenPosition | undefined {
  const distance = roadPosition - 1 - walkedDistance / TITLE_DISTANCE;
  if (distance < MIN_DISTANCE || distance > MAX_DISTANCE) return undefined;
  const scale = 1 / (1 + SHRINK_FACTOR * distance);
  return { x: (roadPosition % 2 ? -1 : 1) * 130 * scale, height: NEAREST_HEIGHT + MAX_RISE * (1 - scale), scale };
}

export const limitToRoad = (distance: number): number => clamp(distance, 0, ROAD_LENGTH);
