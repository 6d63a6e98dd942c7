import { pastWeek } from '../../../../../kit/pastWeek';

export default pastWeek('tab_past_rank_view');
