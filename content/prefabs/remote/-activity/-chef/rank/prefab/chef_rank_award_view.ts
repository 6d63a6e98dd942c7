import { rankAward } from '../../../../../kit/rankWindows';

export default rankAward('chef_rank_award_view');
