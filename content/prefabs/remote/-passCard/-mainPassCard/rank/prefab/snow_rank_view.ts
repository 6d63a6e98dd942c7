import { leaderboard } from '../../../../../kit/leaderboard';

/** The ranking inside one garden: by day, in total, by level. */
export default leaderboard('snow_rank_view');
