import type { Point } from '#engine/math';

/** Width and height of a reward picture. */
export const GIFT = 84;

interface GiftPlace {
  readonly x: number;
  readonly scale: number;
  /** Position of the amount, measured from the center of the picture. */
  readonly amount: Point;
  /** Scale of the amount. It is higher for small pictures, so that the text stays readable. */
  readonly words: number;
}

/** Minimum width of cells that have space for larger pictures. Passes with two tracks have such cells. */
const WIDE = 220;

/** Returns position and scale of a reward in its cell. A single reward is larger than several ones. */
export function giftPlace(index: number, count: number, cellWidth: number): GiftPlace {
  if (count < 2) return { x: 0, scale: 1, amount: { x: 46, y: -26 }, words: 1 };
  const isWide = cellWidth > WIDE;
  const [apart, scale] = count > 2 ? (isWide ? [80, 0.68] : [55, 0.6]) : isWide ? [104, 0.9] : [62, 0.74];
  const x = (index - (count - 1) / 2) * apart;
  if (isWide) return { x, scale, amount: { x: 16, y: -28 }, words: 0.9 / scale };
  // Puts the amount below the picture, because there is no space beside it.
  return { x, scale, amount: { x: 0, y: -34 }, words: 0.8 / scale };
}
