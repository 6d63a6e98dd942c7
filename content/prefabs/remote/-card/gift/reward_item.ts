import { template } from '../../../kit/cards';
import { icon, picture } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const CELL_SIZE = [144, 164] as const;
export const giftReward = (shown?: Parameters<typeof icon>[3], count = 'x1') => [
  picture('ground', 'reward-gold', { size: CELL_SIZE }),
  icon('icon', 104, { at: [0, 14] }, shown),
  text('count', count, { ...type.amount, size: 34, at: [0, -46] }),
];

export default template('reward_item', CELL_SIZE, giftReward());
