import { node } from '#engine/prefab/builder';
import { CELL, lookUp, ON_TILE } from '../../../kit/cells';
import { icon } from '../../../kit/picture';

const children = [icon('content', CELL[0], { at: ON_TILE })];

/** What lies in a slot of the warehouse. */
export default node('ware_item', { size: [104, 104] }, [lookUp(children)], children);
