import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';

const children = [node('Juicer', {}, [part(Skeleton, { data: asset('spine', 'remote/-cup/board/spine/Juicer') })])];

/** The juicer while it works on an item. */
export default node('juicer_animation', {}, [lookUp(children)], children);
