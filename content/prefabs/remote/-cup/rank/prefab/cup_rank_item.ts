import { adaptToCup, firstCupPoint } from '../../../../kit/cups';
import { rankRow } from '../../../../kit/ranks';

export default adaptToCup(rankRow('cup_rank_item', firstCupPoint));
