import { boxReward, giftBoxes } from '../../kit/giftBoxes';

export default { ad_gift_box_view: giftBoxes('ad_gift_box_view'), reward: boxReward(undefined, '×1') };
