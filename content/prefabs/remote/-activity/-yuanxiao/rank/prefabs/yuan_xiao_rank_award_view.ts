import { rankAward } from '../../../../../kit/rankWindows';

export default rankAward('yuan_xiao_rank_award_view');
