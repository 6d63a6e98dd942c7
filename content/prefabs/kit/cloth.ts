import { type Draft, node } from '#engine/prefab/builder';
import { picture } from './picture';

/** As large as the largest screen. */
const SIZE = { size: [1536, 2304] } as const;

/** A picnic cloth of one colour, to lie under a board. */
export const cloth = (tint: number): Draft =>
  node(
    'theme',
    SIZE,
    [],
    [picture('colour', 'white', SIZE, { tint }), picture('squares', 'gingham-white', SIZE, { tiled: true })],
  );
