import type { Point } from '#engine/math';

/** Side of the picture of something that a level pays. */
export const GIFT = 84;

interface GiftPlace {
  readonly x: number;
  readonly scale: number;
  /** Of its amount, from the middle of the picture. */
  readonly amount: Point;
  /** What makes the amount as large on small pictures as it is to be read. */
  readonly words: number;
}

/** Cells of a pass with two tracks have room for larger things. */
const WIDE = 220;

/** Where the things of a reward stand in their cell: one alone is large, several share the room. */
export function giftPlace(index: number, count: number, cellWidth: number): GiftPlace {
  if (count < 2) return { x: 0, scale: 1, amount: { x: 46, y: -26 }, words: 1 };
  const isWide = cellWidth > WIDE;
  const [apart, scale] = count > 2 ? (isWide ? [80, 0.68] : [55, 0.6]) : isWide ? [104, 0.9] : [62, 0.74];
  const x = (index - (count - 1) / 2) * apart;
  if (isWide) return { x, scale, amount: { x: 16, y: -28 }, words: 0.9 / scale };
  // Side by side there is only room below.
  return { x, scale, amount: { x: 0, y: -34 }, words: 0.8 / scale };
}
