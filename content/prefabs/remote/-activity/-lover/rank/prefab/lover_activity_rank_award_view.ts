import { rankAward } from '../../../../../kit/rankWindows';

export default rankAward('lover_activity_rank_award_view');
