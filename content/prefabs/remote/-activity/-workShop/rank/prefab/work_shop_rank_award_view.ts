import { rankAward } from '../../../../../kit/rankWindows';

export default rankAward('work_shop_rank_award_view');
