import { rankReward } from '../../../../../kit/race';
import { skyFigure } from '../../../../../kit/sky';

export default rankReward('sky_travel_rank_reward_view', [
  skyFigure('pilot', 'common/spine/balloon', 'cheer', { at: [222, -76], scale: 0.9 }, 'Me'),
]);
