import { boardFrame } from '../../../../kit/cells';
import { rankRow } from '../../../../kit/ranks';

export default rankRow('balloon_rank_item', boardFrame('balloon'));
