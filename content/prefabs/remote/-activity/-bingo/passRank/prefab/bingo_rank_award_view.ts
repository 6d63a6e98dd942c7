import { rankAward } from '../../../../../kit/rankWindows';

export default rankAward('bingo_rank_award_view');
