import { dayReward, returning } from '../../kit/returning';

export default { returning_view: returning('returning_view', 0), reward_item: dayReward(undefined, '×1') };
