import { node } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';
import { icon, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

/** A reward for a task of the WeChat game club. */
const children = [icon('icon', 58), text('reward_count', '', { ...type.amount, size: 24, at: [16, -24] })];

export default node(
  'res_icon',
  { size: [72, 72] },
  [...picture('', 'want', { size: [72, 72] }).parts, lookUp(children)],
  children,
);
