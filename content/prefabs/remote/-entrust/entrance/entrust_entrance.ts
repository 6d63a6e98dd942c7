// The cell of a commission in the order bar: a friend with a letter.
import { node } from '#engine/prefab/builder';
import { press } from '../../../kit/buttons';
import { lookUp } from '../../../kit/cells';
import { friend } from '../../../kit/errands';
import { tag } from '../../../kit/marks';
import { icon, sprite } from '../../../kit/picture';

const SIZE = [170, 96] as const;
const children = [
  friend({ at: [0, -4], scale: 0.74 }),
  node(
    'click',
    { size: SIZE, touch: [170, 200] },
    [sprite('card', { size: SIZE }), press()],
    [icon('letter', 74, { at: [-38, 4] }, 'mail'), tag('sign', '委托', { width: 92, at: [34, 2] })],
  ),
];

export default node('entrust_entrance', { size: SIZE }, [lookUp(children)], children);
