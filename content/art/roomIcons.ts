// Icons of furniture, one for each level. They are made of the same pictures as the furniture in the rooms.
import { drawing, group, inner, type Picture } from './pictures';

/** A part of a piece of furniture: a picture, the position of the picture's origin (y points up), and options. */
export type Piece = readonly [
  picture: Picture,
  place: readonly [x: number, y: number],
  how?: {
    readonly scale?: number;
    readonly turn?: number;
    /** Opacity. Icons do not show parts that have this option. */
    readonly alpha?: number;
    readonly z?: number;
    readonly secret?: boolean;
  },
];

type Frame = readonly [left: number, top: number, right: number, bottom: number];

/** Size of an icon in design pixels. */
const [WIDTH, HEIGHT] = [176, 128];
/** In its icon, furniture is at most this many times as large as in the room. */
const MAX_SCALE = 2;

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

/** Draws the parts for an icon. Returns the SVG code and the area that it fills. */
export function joinPieces(pieces: readonly Piece[]): { readonly svg: string; readonly area: Frame } {
  const shown = pieces.filter(([, , how]) => !how?.secret && how?.alpha === undefined);
  const svg = shown
    .toSorted(([, , a], [, , b]) => (a?.z ?? 0) - (b?.z ?? 0))
    .map(([picture, [x, y], { scale = 1, turn = 0 } = {}]) =>
      group(`translate(${x} ${-y}) rotate(${-turn}) scale(${scale})`, inner(picture)),
    )
    .join('');
  return { svg, area: around(shown.map(frameOf)) };
}

/** Returns an icon of the parts that one level adds. */
export function objectIcon(name: string, added: readonly Piece[]): Picture {
  const { svg, area } = joinPieces(added.filter(([picture]) => !picture.whole));
  const [left, top, right, bottom] = area;
  const fit = Math.min(WIDTH / (right - left), HEIGHT / (bottom - top), MAX_SCALE);
  const middle = `translate(${-(left + right) / 2} ${-(top + bottom) / 2})`;
  const box = [-WIDTH / 2, -HEIGHT / 2, WIDTH, HEIGHT] as const;
  return drawing(name, box, group(`scale(${fit})`, group(middle, svg)));
}

/** Returns the icons of all furniture of a room. "sofa_2" shows what level 2 adds to the sofa. */
export function roomIcons(objects: { readonly [name: string]: { readonly levels: readonly (readonly Piece[])[] } }) {
  return Object.fromEntries(
    Object.entries(objects).flatMap(([name, { levels }]) =>
      levels.map((added, i) => [`${name}_${i + 1}`, objectIcon(`${name}_${i + 1}`, added)] as const),
    ),
  );
}
