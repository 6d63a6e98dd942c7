import { cardArt } from '../../../../kit/cardScreens';
import { template } from '../../../../kit/cards';
import { icon } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

/** Size of a reward's cell. Its light, picture and amount lie in different layers. */
const CELL_SIZE = [150, 150] as const;
export const collected = {
  light: () => cardArt.picture('light', 'halo', { size: [210, 210] }),
  icon: (shown?: Parameters<typeof icon>[3]) => icon('icon', 104, { at: [0, 6] }, shown),
  count: (amount = '60') => text('count', amount, { ...type.amount, size: 36, at: [0, -52] }),
};

export default {
  reward_light: template('reward_light', CELL_SIZE, [collected.light()]),
  reward_icon: template('reward_icon', CELL_SIZE, [collected.icon()]),
  reward_count: template('reward_count', CELL_SIZE, [collected.count()]),
};
