/** Places on the road of titles are this far apart for a finger. */
export const STEP = 300;
/** The road ends here. */
export const LENGTH = 1700;

const [NEAR, RISE, SHRINKS] = [-330, 1080, 0.28];

/** Between these it can be seen. */
const [BEHIND, HORIZON] = [-0.3, 8];

export interface Spot {
  readonly x: number;
  readonly height: number;
  readonly scale: number;
}

/** Where a place of the road shows, when somebody has walked so far; nothing when it lies behind him, or too far ahead. */
export function spotOf(place: number, walked: number): Spot | undefined {
  const distance = place - 1 - walked / STEP;
  if (distance < BEHIND || distance > HORIZON) return undefined;
  const scale = 1 / (1 + SHRINKS * distance);
  return { x: (place % 2 ? -1 : 1) * 130 * scale, height: NEAR + RISE * (1 - scale), scale };
}

export const walkTo = (distance: number): number => Math.min(LENGTH, Math.max(0, distance));
