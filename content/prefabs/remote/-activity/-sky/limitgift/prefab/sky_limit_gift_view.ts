import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { progressBar } from '../../../../../kit/bars';
import { button, priceButton } from '../../../../../kit/buttons';
import { hollow } from '../../../../../kit/panels';
import { clock } from '../../../../../kit/people';
import { icon, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { skyArt as art } from '../../../../../kit/sky';
import { crossedOut } from '../../../../../kit/store';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 760;
const at = within(630, HEIGHT);
/** Position and scale of each meteor. */
const METEORS = [
  [-166, 44, 1.1],
  [-32, 66, 0.8],
  [78, 26, 1.25],
] as const;

/** The window that sells a pack with meteor pieces. */
export default dialog(
  'sky_limit_gift_view',
  { title: '流星礼包', height: HEIGHT, options: { destroyWhenClose: true } },
  [
    hollow('stage', { at: at(315, 222), size: [534, 250] }, [
      art.picture('night', 'night', { size: [518, 234] }),
      picture('light', 'glow', { at: [176, -56], size: [130, 130] }, { tint: color.gold3, additive: true }),
      art.picture('star', 'star', { at: [176, -56], scale: 0.8 }),
      ...METEORS.map(([x, y, scale], i) => art.picture(`meteor_${i}`, 'meteor', { at: [x, y], scale })),
      progressBar('wish_bar', { width: 320, at: [-66, -78], label: '10/30', labelName: 'progress_text' }),
      button('wish_btn', '许愿', { size: 'S', width: 130, at: [176, -72], active: false }),
    ]),
    clock('clock', '活动结束', { at: at(315, 372) }),
    ...[0, 1, 2].map((i) =>
      node(
        `gift_${i}`,
        { at: at(315 + (i - 1) * 168, 482), size: [150, 150] },
        [],
        [
          picture(`cell_${i}`, 'want', { size: [150, 150] }),
          icon(`icon_${i}`, 90, { at: [0, 12] }),
          text(`count_${i}`, 'x250', { ...type.amount, size: 28, at: [0, -46] }),
        ],
      ),
    ),
    crossedOut('old_price', '￥10', { size: 28, at: at(315, 584) }),
    priceButton('buy_btn', '￥6', { size: 'L', width: 360, at: at(315, HEIGHT - 88), labelName: 'price' }),
  ],
);
