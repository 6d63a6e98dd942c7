import { leagueRow } from '../../../../kit/league';

export default leagueRow('tab_rank_item');
