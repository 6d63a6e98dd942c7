import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';

/** Maximum width and height of an atlas page in pixels. Older phones can't show larger pictures. */
export const LARGEST_PAGE = 2048;

interface Rect<T> {
  x: number;
  y: number;
  width: number;
  height: number;
  readonly what: T;
}

export interface Packed<T> {
  readonly width: number;
  readonly height: number;
  readonly placed: readonly { readonly x: number; readonly y: number; readonly what: T }[];
}

/** Arranges rectangles on atlas pages whose sides are at most `LARGEST_PAGE` pixels long. */
export function pack<T extends { readonly width: number; readonly height: number }>(
  things: readonly T[],
  { gap = 0, border = 0 } = {},
): readonly Packed<T>[] {
  const tooLarge = things.find(({ width, height }) => Math.max(width, height) + 2 * border > LARGEST_PAGE);
  if (tooLarge) throw new Error(`A picture of ${tooLarge.width} x ${tooLarge.height} pixels fits on no page.`);
  const options = { smart: true, pot: false, square: false, border };
  const packer = new MaxRectsPacker<Rect<T>>(LARGEST_PAGE, LARGEST_PAGE, gap, options);
  packer.addArray(things.map((what) => ({ x: 0, y: 0, width: what.width, height: what.height, what })));
  return packer.bins.map(({ width, height, rects }) => ({ width, height, placed: rects }));
}
