// Small pictures of room objects, one for each level, put together from the pieces of their figures.
import { drawing, group, inner, type Picture } from './pictures';

/** A piece of a room object: its picture, where its origin stands (y up), and how it is turned and sized. */
export type Piece = readonly [
  picture: Picture,
  place: readonly [x: number, y: number],
  how?: {
    readonly scale?: number;
    readonly turn?: number;
    /** Light and what only passes by; no icon shows it. */
    readonly alpha?: number;
    readonly z?: number;
    readonly secret?: boolean;
  },
];

type Frame = readonly [left: number, top: number, right: number, bottom: number];

const SIZE = 140;
/** What stood there before is shown with what is new, unless it would make it this much smaller. */
const SMALLER = 2.4;
const NEAR = 12;

const frameOf = ([{ box }, [x, y], { scale = 1 } = {}]: Piece): Frame => {
  const [left, top, width, height] = box.map((value) => value * scale) as [number, number, number, number];
  return [x + left, top - y, x + left + width, top - y + height];
};
const around = (frames: readonly Frame[]): Frame => [
  Math.min(...frames.map(([value]) => value)),
  Math.min(...frames.map(([, value]) => value)),
  Math.max(...frames.map(([, , value]) => value)),
  Math.max(...frames.map(([, , , value]) => value)),
];
const longest = ([left, top, right, bottom]: Frame) => Math.max(right - left, bottom - top);
const touches = (a: Frame, b: Frame) =>
  a[0] < b[2] + NEAR && b[0] < a[2] + NEAR && a[1] < b[3] + NEAR && b[1] < a[3] + NEAR;
const holds = (a: Frame, b: Frame) =>
  a[0] < b[0] + NEAR && a[1] < b[1] + NEAR && a[2] > b[2] - NEAR && a[3] > b[3] - NEAR;

/** What the last of the levels brings, on what it stands on. */
export function objectIcon(name: string, levels: readonly (readonly Piece[])[]): Picture {
  const pieces = levels.flatMap((added, level) =>
    added
      .filter(([picture, , how]) => !picture.whole && how?.alpha === undefined)
      .map((piece) => ({ piece, level, z: piece[2]?.z ?? (level + 1) * 10, frame: frameOf(piece) })),
  );
  const fresh = around(
    pieces.filter(({ piece, level }) => level === levels.length - 1 && !piece[2]?.secret).map(({ frame }) => frame),
  );
  const ground = pieces.filter(
    ({ level, frame }) =>
      level < levels.length - 1 && touches(frame, fresh) && longest(around([frame, fresh])) < longest(fresh) * SMALLER,
  );
  const [left, top, right, bottom] = around([fresh, ...ground.map(({ frame }) => frame)]);
  const fit = SIZE / Math.max(right - left, bottom - top);
  const drawn = pieces
    .filter(({ frame }) => holds([left, top, right, bottom], frame))
    .sort((a, b) => a.z - b.z)
    .map(({ piece: [picture, [x, y], { scale = 1, turn = 0 } = {}] }) =>
      group(`translate(${x} ${-y}) rotate(${-turn}) scale(${scale})`, inner(picture)),
    );
  const middle = `translate(${-(left + right) / 2} ${-(top + bottom) / 2})`;
  const box = [-SIZE / 2, -SIZE / 2, SIZE, SIZE] as const;
  return drawing(name, box, group(`scale(${fit})`, group(middle, ...drawn)));
}

/** "sofa_2" is the sofa after its second step. */
export function roomIcons(objects: { readonly [name: string]: { readonly levels: readonly (readonly Piece[])[] } }) {
  return Object.fromEntries(
    Object.entries(objects).flatMap(([name, { levels }]) =>
      levels.map((_, i) => [`${name}_${i + 1}`, objectIcon(`${name}_${i + 1}`, levels.slice(0, i + 1))] as const),
    ),
  );
}
