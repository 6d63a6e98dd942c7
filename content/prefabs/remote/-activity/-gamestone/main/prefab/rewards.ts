import { node } from '#engine/prefab/builder';
import { lookUp } from '../../../../../kit/cells';
import { icon } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const children = [icon('icon', 76, { at: [0, 6] }), text('value', '10', { ...type.amount, size: 28, at: [26, -30] })];

/** A reward in the bubble below the chest. */
export default node('rewards', { size: [92, 96] }, [lookUp(children)], children);
