import { frame } from '../../../../../kit/picture';
import { rankRow } from '../../../../../kit/ranks';

export default rankRow('bingo_rank_item', frame('res_41'));
