import { node } from '#engine/prefab/builder';
import { clip, clipPlayer, move } from '../../../kit/clips';
import { picture } from '../../../kit/picture';

/** The light over a producer that gives many fireflies. */
export default node(
  'firefly_mt_light',
  {},
  [
    clipPlayer(
      [
        clip(
          'shine',
          1.6,
          [
            move('glow', 'scale', [0, 1, 'sineInOut'], [0.8, 1.18, 'sineInOut'], [1.6, 1]),
            move('ring', 'angle', [0, 0], [1.6, 90]),
          ],
          true,
        ),
      ],
      true,
    ),
  ],
  [
    picture('glow', 'glow', { size: [150, 150] }, { tint: 0x3a2c0c, additive: true }),
    node(
      'ring',
      {},
      [],
      (
        [
          [46, 0],
          [0, 46],
          [-46, 0],
          [0, -46],
        ] as const
      ).map((at, i) => picture(`spark_${i}`, 'spark', { at })),
    ),
  ],
);
