import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { lookUp } from '../../../../kit/cells';
import { frame, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const SIZE = [130, 150] as const;
const shown = { size: [96, 96], at: [0, 12] } as const;
const children = [
  node('content', shown, [part(Sprite)]),
  node('card', { at: [0, 6], scale: 0.4 }),
  node('item', shown, [part(Sprite)]),
  text('count', '10', { ...type.amount, size: 28, at: [0, -50] }),
];

export default node(
  'entrust_reward_item',
  { size: SIZE },
  [
    sprite('reward', { size: SIZE }),
    lookUp(children),
    part(AssetHolder, { sprites: [frame('res_0'), frame('res_2')] }),
  ],
  children,
);
