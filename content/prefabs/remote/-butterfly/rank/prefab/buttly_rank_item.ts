import { boardFrame } from '../../../../kit/cells';
import { rankRow } from '../../../../kit/ranks';

export default rankRow('buttly_rank_item', boardFrame('butterfly/whole'));
