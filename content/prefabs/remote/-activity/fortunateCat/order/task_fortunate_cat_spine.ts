import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';

const children = [
  node('cat_spine', { at: [-120, 8], active: false }, [
    part(Skeleton, { data: asset('spine', 'remote/-activity/fortunateCat/spine/cat_spine') }),
  ]),
];

/** Coins around the lucky cat when its order is completed. */
export default node('task_fortunate_cat_spine', {}, [lookUp(children)], children);
