import { node } from '#engine/prefab/builder';
import { orderWidth } from '#tasks/cells/cellSize';
import { fishIcon } from '../../../kit/hungryCat';
import { bubble, chip } from '../../../kit/marks';
import { orderWith } from '../../../kit/orders';

/** The cell for an order of the cat. It shows a fish in a bubble, and the remaining time. */
export default orderWith('pet_limit_task_bottom', [
  node(
    'wish',
    { at: [orderWidth(2) / 2 - 40, 88] },
    [],
    [bubble('thought', { width: 76, height: 66, tail: -10 }, [fishIcon('fish', { scale: 0.72 })])],
  ),
  chip('pet_limit_task_countdown', '29:59', { icon: 'clock', labelName: 'countdown', at: [0, -64], scale: 0.9 }),
]);
