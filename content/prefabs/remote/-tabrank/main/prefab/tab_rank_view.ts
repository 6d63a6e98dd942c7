import { leaguePage } from '../../../../kit/league';

/** The page behind the fifth tab: twelve neighbours, a week, and the next medal. */
export default leaguePage('tab_rank_view');
