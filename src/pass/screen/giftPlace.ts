import type { Point } from '#engine/math';

/** Side of the picture of something that a level pays. */
export const GIFT = 84;

interface GiftPlace {
  readonly x: number;
  readonly scale: number;
  /** Of its amount, from the middle of the picture. */
  readonly amount: Point;
}

/** Where the things of a reward stand in their cell: one alone is large, several share the room. */
export function giftPlace(index: number, count: number): GiftPlace {
  if (count < 2) return { x: 0, scale: 1, amount: { x: 46, y: -26 } };
  const [apart, scale] = count > 2 ? [52, 0.6] : [54, 0.74];
  return { x: (index - (count - 1) / 2) * apart, scale, amount: { x: 16, y: -28 } };
}
