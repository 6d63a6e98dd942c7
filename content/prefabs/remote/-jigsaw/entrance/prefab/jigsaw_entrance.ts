import { node } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { eventCell } from '../../../../kit/event';
import { redDot } from '../../../../kit/marks';
import { text, type } from '../../../../kit/text';

const art = artOf('remote/-jigsaw/jigsawnum/jigsaw_num');

/** The cell of the jigsaw event in the order bar. It shows the number of placed pieces and the progress of the pass. */
export default eventCell('jigsaw_entrance', {
  shows: node(
    'puzzle',
    {},
    [],
    [
      art.picture('piece', 'jigsaw_5', { at: [-18, 4], scale: 0.6 }),
      text('jigsaw_progress', '3/9', { ...type.number, size: 28, at: [40, 2] }),
      redDot('unused', { at: [-44, 26], size: [30, 30], active: false }),
    ],
  ),
  pass: true,
});
