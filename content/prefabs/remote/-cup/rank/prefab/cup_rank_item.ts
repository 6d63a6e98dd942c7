import { cupPoint } from '../../../../kit/cups';
import { rankRow } from '../../../../kit/ranks';

export default rankRow('cup_rank_item', cupPoint);
