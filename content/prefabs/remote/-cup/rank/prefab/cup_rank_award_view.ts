import { rankAward } from '../../../../kit/rankWindows';

export default rankAward('cup_rank_award_view', undefined, '这次的杯赛结束啦');
