import { node } from '#engine/prefab/builder';
import { press } from '../../../kit/buttons';
import { lookUp } from '../../../kit/cells';
import { picture } from '../../../kit/picture';

const SLOT_SIZE = [104, 104] as const;
const children = [
  picture('bg', 'item_shadow', { size: SLOT_SIZE }),
  picture('storage_lockbg', 'slot-shut', { size: SLOT_SIZE, active: false }),
];

/** A slot of the warehouse. */
export default node('ware_grid', { size: SLOT_SIZE }, [press(), lookUp(children)], children);
