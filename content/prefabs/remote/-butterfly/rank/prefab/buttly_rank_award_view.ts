import { rankAward } from '../../../../kit/rankWindows';

export default rankAward('buttly_rank_award_view');
