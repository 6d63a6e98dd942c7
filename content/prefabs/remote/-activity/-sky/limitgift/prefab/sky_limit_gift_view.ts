import { node } from '#engine/prefab/builder';
import { progressBar } from '../../../../../kit/bars';
import { button } from '../../../../../kit/buttons';
import { hollow } from '../../../../../kit/panels';
import { clock } from '../../../../../kit/people';
import { icon, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { skyArt as art } from '../../../../../kit/sky';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 680;
const at = within(630, HEIGHT);

/** A pack near the end of the balloon race: the last pieces for a wish. */
export default dialog(
  'sky_limit_gift_view',
  { title: '流星礼包', height: HEIGHT, options: { destroyWhenClose: true } },
  [
    hollow('stage', { at: at(315, 208), size: [534, 220] }, [
      art.picture('sky', 'ground', { size: [518, 204] }),
      ...[-150, 0, 150].map((x, i) => art.picture(`meteor_${i}`, 'meteor', { at: [x, i % 2 ? 48 : 22], scale: 1.2 })),
      progressBar('wish_bar', { width: 300, at: [-70, -70], label: '10/30', labelName: 'progress_text' }),
      button('wish_btn', '许愿', { size: 'S', width: 130, at: [180, -70], active: false }),
    ]),
    ...[0, 1, 2].map((i) =>
      node(
        `gift_${i}`,
        { at: at(315 + (i - 1) * 168, 410), size: [150, 150] },
        [],
        [
          picture(`cell_${i}`, 'want', { size: [150, 150] }),
          icon(`icon_${i}`, 90, { at: [0, 12] }),
          text(`count_${i}`, 'x250', { ...type.amount, size: 28, at: [0, -46] }),
        ],
      ),
    ),
    clock('clock', '活动结束', { at: at(315, 322) }),
    text('old_price', '原价 ￥10', { ...type.body, at: at(315, HEIGHT - 172) }),
    button('buy_btn', '￥6', { size: 'L', width: 360, at: at(315, HEIGHT - 100), labelName: 'price' }),
  ],
);
