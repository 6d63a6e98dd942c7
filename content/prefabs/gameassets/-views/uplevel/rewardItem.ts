import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { icon, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const where = { size: [162, 160] } as const;

/** An item that the player gets for a new level. */
export default node(
  'rewardItem',
  where,
  [sprite('reward', where), part(Opacity)],
  [icon('icon', 116, { at: [0, 20] }), text('title', '栗子', { ...type.body, at: [0, -50], width: 138 })],
);
