import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { boardPicture, lookUp } from '../../../kit/cells';
import { picture } from '../../../kit/picture';

const GLOW_PLACE = { size: [120, 120] } as const;

const children = [
  node(
    'opacity',
    {},
    [part(Opacity)],
    [
      node(
        'turn',
        {},
        [],
        [
          node(
            'move',
            {},
            [],
            [
              node(
                'rotate',
                {},
                [],
                [
                  picture('light_sprite', 'glow', GLOW_PLACE, { tint: 0xfff38a, additive: true }),
                  boardPicture('body', 'firefly', { size: [62, 54] }),
                ],
              ),
            ],
          ),
        ],
      ),
    ],
  ),
  node('light_spine', { active: false }, [
    part(Skeleton, { data: asset('spine', 'remote/-firefly/board/spine/flash') }),
  ]),
];

/** A firefly that comes out of a producer. Its head points up. */
export default node('firefly_animation', {}, [lookUp(children)], children);
