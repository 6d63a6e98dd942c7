import { node } from '#engine/prefab/builder';
import { press } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { cell } from '../../../../kit/panels';
import { icon } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const children = [
  cell('paper', { size: [92, 92] }),
  icon('content', 86, { at: [0, 2] }),
  text('item_count', '×2', { ...type.amount, size: 26, align: 'right', at: [44, -32] }),
];

/** A row of the list of received items: an item and its count. */
export default node('unclaimed_item', { size: [112, 100] }, [press(), lookUp(children)], children);
