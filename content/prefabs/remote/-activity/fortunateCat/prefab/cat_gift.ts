import { node } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';
import { icon } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const children = [icon('icon', 64, { at: [0, 4] }), text('value', 'x2', { ...type.amount, size: 24, at: [14, -26] })];

/** A possible reward of the lucky cat. */
export default node('cat_gift', { size: [76, 80] }, [lookUp(children)], children);
