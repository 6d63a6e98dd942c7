import { frame } from '../../../../../kit/picture';
import { rankRow } from '../../../../../kit/ranks';

export default rankRow('goddess_day_rank_item', frame('res_40'));
