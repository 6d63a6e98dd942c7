import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rankRow } from '../../../../../kit/ranks';

const pass = artOf('remote/-passCard/trail/textures/pass');
/** Replaces the picture of the points if the players are ranked by pass level. */
const level = pass.picture('passLevelIcon', 'bloom', { at: [114, 4], size: [46, 46], active: false });

export default rankRow('snow_rank_item', frame('res_15'), {}, {}, [level]);
