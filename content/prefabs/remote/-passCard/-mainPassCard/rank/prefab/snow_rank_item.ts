import { frame } from '../../../../../kit/picture';
import { rankRow } from '../../../../../kit/ranks';

export default rankRow('snow_rank_item', frame('res_15'));
