import { artOf } from '../../../../kit/art';
import { priceButton } from '../../../../kit/buttons';
import { hollow } from '../../../../kit/panels';
import { inline } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { numberedReward } from '../../../../kit/rewards';
import { crossedOut } from '../../../../kit/store';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const art = artOf('remote/-activity/-goldenpig/activity/textures/golden_pig_activity');
const HEIGHT = 740;
const at = within(630, HEIGHT);
const GOODS = [
  ['res_35', 'x1200'],
  ['res_2', 'x40'],
  ['res_1', 'x140'],
  ['gift', 'x1'],
] as const;

/** The window that sells a pack with beans. */
export default dialog(
  'golden_pig_gift_view',
  { title: '金猪零食袋', height: HEIGHT, options: { destroyWhenClose: true } },
  [
    hollow('stage', { at: at(315, 220), size: [534, 260] }, [
      art.picture('pig', 'pig', { at: [0, -4], scale: 0.82 }),
      art.picture('bean_1', 'bean', { at: [-150, -76], scale: 1.5, angle: -12 }),
      art.picture('bean_2', 'bean', { at: [-190, -20], angle: 16 }),
      art.picture('bean_3', 'bean', { at: [160, -80], scale: 1.4, angle: 14 }),
      art.picture('bean_4', 'bean', { at: [196, -18], angle: -20 }),
    ]),
    inline(
      'reward',
      10,
      { at: at(315, 448) },
      GOODS.map(([shown, amount], i) => numberedReward(i, shown, amount, { size: [128, 150] })),
    ),
    inline('worth', 10, { at: at(315, 568) }, [
      text('told', '单买要', type.body),
      crossedOut('org_price', '￥12', { size: 28 }),
    ]),
    priceButton('buy_btn', '￥6', { size: 'L', width: 360, labelName: 'price', at: at(315, HEIGHT - 92) }),
  ],
);
