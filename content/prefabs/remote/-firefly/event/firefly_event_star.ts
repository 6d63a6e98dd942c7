import { node } from '#engine/prefab/builder';
import { lookUp } from '../../../kit/cells';
import { picture } from '../../../kit/picture';

const star = node(
  'star',
  {},
  [],
  [
    picture('halo', 'glow', { size: [84, 84] }, { tint: 0xffe766 }),
    picture('core', 'spark', { size: [44, 44] }, { tint: 0xfffbd0 }),
  ],
);
const children = [node('scale', {}, [], [star])];

export default node('firefly_event_star', {}, [lookUp(children)], children);
