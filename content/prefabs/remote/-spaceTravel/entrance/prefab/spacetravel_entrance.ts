import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type Draft, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';
import { eventCell } from '../../../../kit/event';
import { spaceArt as art } from '../../../../kit/space';
import { text, type } from '../../../../kit/text';

const planet = node('task_juicer', { scale: 0.72 }, [
  part(Skeleton, {
    data: asset('spine', 'remote/-spaceTravel/entrance/spine/task_juicer'),
    defaultAnimation: 'idle',
  }),
]);
const cell = eventCell('spacetravel_entrance', { shows: planet });
const medals = ([1, 2, 3, 4, 5] as const).map((place) =>
  art.picture(`medal_${place}`, `medal_${place}`, { at: [-46, 34], scale: 0.7, active: false }),
);
const gain = node(
  'flutter_num',
  { at: [0, 20], active: false },
  [part(Opacity)],
  [text('gain', '+1', { ...type.amount, size: 30 })],
);
const children: readonly Draft[] = [...cell.children, ...medals, gain];

/** The space race among the orders: the player's place, and how far he is. */
export default node('spacetravel_entrance', cell.data, [lookUp(children)], children);
