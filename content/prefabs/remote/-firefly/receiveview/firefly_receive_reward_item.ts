import { rewardCell } from '../../../kit/rewards';

export default rewardCell('firefly_receive_reward_item', { icon: 'res_1', amount: '×10' });
