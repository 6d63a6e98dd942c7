import { rankAward } from '../../../../../kit/rankWindows';

export default rankAward('mid_atum_rank_award_view');
