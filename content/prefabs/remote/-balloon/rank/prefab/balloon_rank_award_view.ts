import { rankAward } from '../../../../kit/rankWindows';

export default rankAward('balloon_rank_award_view');
