import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../kit/cells';
import { sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const SIZE = [130, 150] as const;
const children = [
  node('item', { size: [96, 96], at: [0, 12] }, [part(Sprite)]),
  text('count', 'x10', { ...type.amount, size: 28, at: [0, -50] }),
];

export default node(
  'recycle_reward_item',
  { size: SIZE },
  [sprite('reward', { size: SIZE }), lookUp(children)],
  children,
);
