import { rankReward } from '../../../../kit/race';
import { spaceFigure } from '../../../../kit/space';

export default rankReward('space_travel_rank_reward_view', [
  spaceFigure('courier', 'ship', 'idle5', { at: [214, -74], scale: 1.15 }, 'White'),
]);
