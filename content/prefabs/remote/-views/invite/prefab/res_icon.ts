import { node } from '#engine/prefab/builder';
import { icon, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

/** One reward of a club task. */
export default node(
  'res_icon',
  { size: [72, 72] },
  [...picture('', 'want', { size: [72, 72] }).parts],
  [icon('icon', 58), text('reward_count', '', { ...type.amount, size: 24, at: [16, -24] })],
);
