import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../../kit/cells';

const figure = part(Skeleton, {
  data: asset('spine', 'remote/-activity/-christmas/monopoly/spine/santa'),
  defaultAnimation: 'idle1',
});
const children = [
  node('scale', {}, [], [node('spine', {}, [figure])]),
  node('guide', { at: [0, 56], size: [120, 130] }),
];

/** The bear on the board. The player gets points when they reach or pass its field. */
export default node('monopoly_santa', { size: [120, 130] }, [lookUp(children)], children);
