import type { Point } from '#engine/math';

/** Side of the picture of something that a level pays. */
export const GIFT = 84;
const APART = 54;

interface GiftPlace {
  readonly x: number;
  readonly scale: number;
  /** Of its amount, from the middle of the picture. */
  readonly amount: Point;
}

/** Where the things of a reward stand in their cell: one alone is large, several share the room. */
export const giftPlace = (index: number, count: number): GiftPlace =>
  count > 1
    ? { x: (index - (count - 1) / 2) * APART, scale: 0.74, amount: { x: 14, y: -44 } }
    : { x: 0, scale: 1, amount: { x: 46, y: -26 } };
