import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { artOf } from '../../../../kit/art';
import { press, touch } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { bubble } from '../../../../kit/marks';
import { icon, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const art = artOf('remote/-activity/fortunateCat/texture');
const CAT_POSITION = [-120, 8] as const;
const BUBBLE_SIZE = { width: 316, height: 112 } as const;

const children = [
  node(
    'cat_btn',
    { ...touch, at: CAT_POSITION, size: [58, 58] },
    [press()],
    [
      node(
        'seat',
        { scale: 0.5 },
        [],
        [
          node('cat_icon', {}, [
            part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: art.frame('zcm1'), atlas: art.atlas }),
          ]),
        ],
      ),
    ],
  ),
  icon('targetItem', 54, { at: CAT_POSITION, active: false }),
  text('num', '', { ...type.amount, size: 24, at: [CAT_POSITION[0] + 16, CAT_POSITION[1] - 20] }),
  node(
    'tips',
    { at: [-50, -68], scale: 0.62, active: false },
    [],
    [
      bubble('paper', BUBBLE_SIZE),
      // The tail of the bubble points up to the cat.
      picture('tail', 'tail', { at: [-112, BUBBLE_SIZE.height / 2 - 2], angle: 180 }),
      node('rewards_root'),
    ],
  ),
];

/** The lucky cat on an order. */
export default node(
  'task_fortunate_cat_icon',
  {},
  [
    lookUp(children),
    part(AssetHolder, { prefabs: [asset('prefab', 'remote/-activity/fortunateCat/prefab/zcm_reward')] }),
  ],
  children,
);
