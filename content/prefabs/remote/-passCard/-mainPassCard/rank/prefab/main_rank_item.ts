import { frame } from '../../../../../kit/picture';
import { rankRow } from '../../../../../kit/ranks';

export default rankRow('main_rank_item', frame('res_15'));
