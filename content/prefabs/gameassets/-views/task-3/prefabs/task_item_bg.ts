import { node } from '#engine/prefab/builder';
import { fontSize } from '#framework/constants/style';
import { neededItem } from '../../../../kit/board';
import { press, touch } from '../../../../kit/buttons';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const slot = neededItem('task_item_bg');

/**
 * The cell of an item that the order needs. "done" is the check mark. The label "sale" says that the store offers the
 * item.
 */
export default node(
  'task_item_bg',
  { ...slot.data, ...touch },
  [...slot.parts, press()],
  [
    ...slot.children,
    picture('sale', 'dot-n', { at: [12, 28], size: [58, 34], active: false }, {}, [
      text('sale_label', '特惠', { ...type.name, size: fontSize.least, on: 'red', at: [0, 1] }),
    ]),
  ],
);
