// Small pictures of room objects, one for each level, put together from the pieces of their figures.
import { drawing, group, inner, type Picture } from './pictures';

/** A piece of a room object: its picture, where its origin stands (y up), and how it is turned and sized. */
export type Piece = readonly [
  picture: Picture,
  place: readonly [x: number, y: number],
  how?: { readonly scale?: number; readonly turn?: number; readonly alpha?: number },
];

const SIZE = 140;

/** The object as it stands at its last level given. */
export function objectIcon(name: string, levels: readonly (readonly Piece[])[]): Picture {
  const pieces = levels.flat().filter(([, , how]) => how?.alpha === undefined);
  const boxes = pieces.map(([{ box }, [x, y], { scale = 1 } = {}]) => {
    const [left, top, width, height] = box.map((value) => value * scale) as [number, number, number, number];
    return [x + left, top - y, x + left + width, top - y + height] as const;
  });
  const left = Math.min(...boxes.map(([value]) => value));
  const top = Math.min(...boxes.map(([, value]) => value));
  const width = Math.max(...boxes.map(([, , value]) => value)) - left;
  const height = Math.max(...boxes.map(([, , , value]) => value)) - top;
  const fit = SIZE / Math.max(width, height);
  const drawn = pieces.map(([picture, [x, y], { scale = 1, turn = 0 } = {}]) =>
    group(`translate(${x} ${-y}) rotate(${-turn}) scale(${scale})`, inner(picture)),
  );
  const middle = `translate(${-(left + width / 2)} ${-(top + height / 2)})`;
  return drawing(name, [-SIZE / 2, -SIZE / 2, SIZE, SIZE], group(`scale(${fit})`, group(middle, ...drawn)));
}

/** "sofa_2" is the sofa after its second step. */
export function roomIcons(objects: { readonly [name: string]: { readonly levels: readonly (readonly Piece[])[] } }) {
  return Object.fromEntries(
    Object.entries(objects).flatMap(([name, { levels }]) =>
      levels.map((_, i) => [`${name}_${i + 1}`, objectIcon(`${name}_${i + 1}`, levels.slice(0, i + 1))] as const),
    ),
  );
}
