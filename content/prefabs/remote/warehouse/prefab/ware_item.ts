import { node } from '#engine/prefab/builder';
import { CELL_SIZE, ITEM_POSITION, lookUp } from '../../../kit/cells';
import { icon } from '../../../kit/picture';

const children = [icon('content', CELL_SIZE[0], { at: ITEM_POSITION })];

/** An item in a slot of the warehouse. */
export default node('ware_item', { size: [104, 104] }, [lookUp(children)], children);
