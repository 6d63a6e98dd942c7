import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { eventCell } from '../../../../kit/event';
import { icon } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

/** The cell of the bingo event in the order bar, with the progress of its pass. */
export default eventCell('bingo_entrance', {
  shows: node(
    'shop',
    {},
    [],
    [
      icon('coin', 70, {}, 'res_41'),
      node('gain', { active: false }, [part(Opacity, {})], [text('gain_value', '+3', { ...type.amount, size: 34 })]),
    ],
  ),
  pass: true,
});
