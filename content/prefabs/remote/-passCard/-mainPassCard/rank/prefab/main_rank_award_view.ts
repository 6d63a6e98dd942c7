import { rankAward } from '../../../../../kit/rankWindows';

export default rankAward('main_rank_award_view');
