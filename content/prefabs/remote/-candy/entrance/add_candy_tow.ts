import { node } from '#engine/prefab/builder';
import { townArt as art } from '../../../kit/candyTown';
import { earnedPoints } from '../../../kit/entrances';

/** Two candies. Shown if the player has earned several at once. */
export default earnedPoints(
  'add_candy_tow',
  node(
    'sprite',
    {},
    [],
    [
      art.picture('left', 'candy', { at: [-26, 8], size: [80, 80], angle: 20 }),
      art.picture('right', 'candy', { at: [26, -8], size: [80, 80] }),
    ],
  ),
);
