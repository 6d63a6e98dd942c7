import { node } from '#engine/prefab/builder';
import { clip, clipPlayer, move } from '../../../kit/clips';
import { picture } from '../../../kit/picture';

/** The light over a lamp on the board. */
export default node(
  'firefly_bottle_light',
  {},
  [
    clipPlayer(
      [clip('shine', 2, [move('glow', 'scale', [0, 0.9, 'sineInOut'], [1, 1.15, 'sineInOut'], [2, 0.9])], true)],
      true,
    ),
  ],
  [picture('glow', 'glow', { size: [140, 140] }, { tint: 0x2c1e08, additive: true })],
);
