import { node } from '#engine/prefab/builder';
import { icon, sprite } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

/** A reward that the player has earned but not claimed. */
export default node(
  'dream_rule_reward',
  { size: [100, 124] },
  [sprite('reward', { size: [112, 132] })],
  [icon('icon', 76, { at: [0, 14] }), text('count', 'x20', { ...type.amount, size: 28, at: [0, -40] })],
);
