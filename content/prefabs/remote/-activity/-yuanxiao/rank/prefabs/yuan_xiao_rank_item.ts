import { frame } from '../../../../../kit/picture';
import { rankRow } from '../../../../../kit/ranks';

export default rankRow('yuan_xiao_rank_item', frame('res_39'));
