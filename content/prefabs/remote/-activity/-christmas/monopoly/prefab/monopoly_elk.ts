import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../../kit/cells';
import { chip } from '../../../../../kit/marks';

const figure = part(Skeleton, {
  data: asset('spine', 'remote/-activity/-christmas/monopoly/spine/elk'),
  defaultAnimation: 'idle1',
});
const children = [
  node('scale', {}, [], [node('spine', { scale: 0.72 }, [figure])]),
  node('guide', { at: [0, 48], size: [104, 112] }),
  chip('countdown', '12:30', { width: 104, scale: 0.88, labelName: 'countdown_label' }),
];

/** The elk on the board. The player gets points when they stop at its field. */
export default node('monopoly_elk', { size: [120, 130] }, [lookUp(children)], children);
