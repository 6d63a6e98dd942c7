import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';
import { raceCell } from '../../../../kit/race';
import { spaceArt as art } from '../../../../kit/space';

const planet = node('task_juicer', { scale: 0.72 }, [
  part(Skeleton, {
    data: asset('spine', 'remote/-spaceTravel/entrance/spine/task_juicer'),
    defaultAnimation: 'idle',
  }),
]);
const { data, children } = raceCell('spacetravel_entrance', planet, (place) => art.frame(`medal_${place}`));

/** The cell of the space race in the order bar: the player's place and progress. */
export default node('spacetravel_entrance', data, [lookUp(children)], children);
