import { frame } from '../../../../../kit/picture';
import { rankRow } from '../../../../../kit/ranks';

export default rankRow('lover_activity_rank_item', frame('heart'));
