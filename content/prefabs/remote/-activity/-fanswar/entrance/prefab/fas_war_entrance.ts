import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../../kit/cells';
import { eventCell } from '../../../../../kit/event';
import { starArt as art } from '../../../../../kit/stars';
import { text, type } from '../../../../../kit/text';

const cell = eventCell('fas_war_entrance', { shows: art.picture('fan', 'fan', { scale: 0.8 }) });
const gain = node(
  'flutter_num',
  { at: [0, 20], active: false },
  [part(Opacity)],
  [text('gain', '+20', { ...type.amount, size: 30 })],
);
const children: readonly NodeDraft[] = [...cell.children, gain];

/** The cell of the fan event in the order bar. */
export default node('fas_war_entrance', cell.data, [lookUp(children)], children);
