import { node } from '#engine/prefab/builder';
import { lookUp } from '../../../kit/cells';
import { picture } from '../../../kit/picture';

const children = [
  node('scale', {}, [], [picture('star', 'glow', { size: [64, 64] }, { tint: 0xfff38a, additive: true })]),
];

export default node('firefly_event_star', {}, [lookUp(children)], children);
