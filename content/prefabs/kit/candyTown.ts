import { type NodeDraft, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from './art';
import { icon } from './picture';
import { text, type } from './text';

export const TOWN = 'remote/-candy/adventure';
export const townArt = artOf('remote/-candy/common/textures/town');

/** The picture of a reward (node `name`) and its amount (node "<name>_num"). Code sets both. */
export const giftIcon = (name: string, side: number, at: readonly [number, number] = [0, 0]): readonly NodeDraft[] => [
  icon(name, side, { at }),
  text(`${name}_num`, '×5', {
    ...type.amount,
    size: Math.max(24, side * 0.32),
    at: [at[0] + side * 0.3, at[1] - side * 0.36],
  }),
];

/** The picture of a candy and a number, for a price in candies. */
export const candies = (name: string, count: string, at: readonly [number, number], size = 32): NodeDraft =>
  node(
    `${name}_row`,
    { at },
    [],
    [
      townArt.picture(`${name}_sign`, 'candy', { at: [-size * 0.8, 1], size: [size * 1.4, size * 1.4] }),
      text(name, count, { ...type.number, size, align: 'left', at: [0, 0], color: color.ink7 }),
    ],
  );
