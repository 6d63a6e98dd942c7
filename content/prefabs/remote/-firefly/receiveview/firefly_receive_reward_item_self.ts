import { rewardCell } from '../../../kit/rewards';

/** The reward for the player's place in the team. */
export default rewardCell('firefly_receive_reward_item_self', { icon: 'res_2', amount: '×2', gold: true });
