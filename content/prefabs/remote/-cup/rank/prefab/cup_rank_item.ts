import { cupPoint, ofCup } from '../../../../kit/cups';
import { rankRow } from '../../../../kit/ranks';

export default ofCup(rankRow('cup_rank_item', cupPoint));
