import { node } from '#engine/prefab/builder';
import { orderWidth } from '#tasks/cells/cellSize';
import { press } from '../../../kit/buttons';
import { orderWith } from '../../../kit/orders';
import { icon } from '../../../kit/picture';

export default orderWith('entrust_task_bottom', [
  node(
    'gift',
    { at: [orderWidth(2) / 2 - 30, 92], size: [72, 72], touch: [96, 96] },
    [press()],
    [icon('letter', 64, {}, 'mail')],
  ),
]);
