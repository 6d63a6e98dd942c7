import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';

const children = [node('Juicer', {}, [part(Skeleton, { data: asset('spine', 'remote/-cup/board/spine/Juicer') })])];

/** The animation of the juicer on its board cell. */
export default node('juicer_animation', {}, [lookUp(children)], children);
