import { node } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { press, touch } from '../../../../../kit/buttons';
import { lookUp } from '../../../../../kit/cells';

const stones = artOf('remote/-activity/-gamestone/main/textures/stones');
const block = node('icon', { ...touch, size: [80, 80] }, [stones.sprite('ice_0'), press()]);

/** A block of ice on the map. */
export default node('ice_cake', { size: [80, 80] }, [lookUp([block])], [block]);
