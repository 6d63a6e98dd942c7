import { node } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { lookUp } from '../../../../../kit/cells';

const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');
const children = [
  art.picture('bottom', 'under'),
  node(
    'grid_bg',
    {},
    [],
    [art.picture('tile', 'grid_g_0'), art.picture('event', 'event_104', { at: [0, 6], scale: 0.82 })],
  ),
];

/** A field of the board. Its tile moves down for a moment when the player lands on it. */
export default node('monopoly_grid', { size: [104, 82] }, [lookUp(children)], children);
