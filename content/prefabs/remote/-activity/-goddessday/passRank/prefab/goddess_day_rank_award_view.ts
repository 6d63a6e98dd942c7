import { rankAward } from '../../../../../kit/rankWindows';

export default rankAward('goddess_day_rank_award_view');
