import { rewardCell } from '../../../kit/rewards';

/** For the place in the own team. */
export default rewardCell('firefly_receive_reward_item_self', { icon: 'res_2', amount: '×2', gold: true });
