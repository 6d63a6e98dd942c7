import { leaderboard } from '../../../../../kit/leaderboard';

/** The ranking of a pass: by day, in total, and by level. */
export default leaderboard('snow_rank_view');
