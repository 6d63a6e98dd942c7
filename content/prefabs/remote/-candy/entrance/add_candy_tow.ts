import { node } from '#engine/prefab/builder';
import { townArt as art } from '../../../kit/candyTown';
import { earnedPoints } from '../../../kit/entrances';

/** Shown if the player has earned several candies at once. */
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
