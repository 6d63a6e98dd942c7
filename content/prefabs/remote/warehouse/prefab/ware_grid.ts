import { node } from '#engine/prefab/builder';
import { press } from '../../../kit/buttons';
import { lookUp } from '../../../kit/cells';
import { picture } from '../../../kit/picture';

const SLOT = [104, 104] as const;
const children = [
  picture('bg', 'item_shadow', { size: SLOT }),
  picture('storage_lockbg', 'slot-shut', { size: SLOT, active: false }),
];

/** A slot of the warehouse. */
export default node('ware_grid', { size: SLOT }, [press(), lookUp(children)], children);
