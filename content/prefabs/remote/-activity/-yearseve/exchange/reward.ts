import { node } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';
import { icon } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const children = [icon('icon', 84, { at: [0, 6] }), text('value', '', { ...type.amount, size: 36, at: [14, -32] })];

/** A reward that the player gets in exchange for zodiac signs. */
export default node('reward', { size: [100, 104] }, [lookUp(children)], children);
