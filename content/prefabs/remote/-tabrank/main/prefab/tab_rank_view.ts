import { leaguePage } from '../../../../kit/league';

export default leaguePage('tab_rank_view');
