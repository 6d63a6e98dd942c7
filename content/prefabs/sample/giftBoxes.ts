// The window with six boxes. Two of them are open.
import { boxReward, giftBoxes } from '../kit/giftBoxes';

export default giftBoxes(
  'boxes',
  [boxReward('res_1', '×15'), undefined, undefined, undefined, boxReward('res_2', '×3')],
  [boxReward('res_1', '×46'), boxReward('res_2', '×8'), boxReward('gift', '')],
);
