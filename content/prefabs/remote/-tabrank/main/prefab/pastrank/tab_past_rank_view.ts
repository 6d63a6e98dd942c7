import { pastWeek } from '../../../../../kit/pastWeek';

/** How the last week ended. */
export default pastWeek('tab_past_rank_view');
