import type { Point } from '#engine/math';

/** Width and height of a reward picture. */
export const REWARD_SIZE = 84;

interface RewardPosition {
  readonly x: number;
  readonly scale: number;
  /** Position of the amount, measured from the center of the picture. */
  readonly amountPosition: Point;
  /** Scale of the amount. It is higher for small pictures, so that the text stays readable. */
  readonly amountScale: number;
}

/** Cells that are wider than this have space for larger pictures. Passes with two tracks have such cells. */
const MIN_WIDE_CELL = 220;

/** Returns position and scale of a reward in its cell. A single reward is larger than several ones. */
export function rewardPosition(index: number, count: number, cellWidth: number): RewardPosition {
  if (count < 2) return { x: 0, scale: 1, amountPosition: { x: 46, y: -26 }, amountScale: 1 };
  const isWide = cellWidth > MIN_WIDE_CELL;
  const [apart, scale] = count > 2 ? (isWide ? [80, 0.68] : [55, 0.6]) : isWide ? [104, 0.9] : [62, 0.74];
  const x = (index - (count - 1) / 2) * apart;
  if (isWide) return { x, scale, amountPosition: { x: 16, y: -28 }, amountScale: 0.9 / scale };
  // Centers the amount at the lower edge of the picture, because there is no space beside it.
  return { x, scale, amountPosition: { x: 0, y: -34 }, amountScale: 0.8 / scale };
}
