import { button } from '../../../kit/buttons';
import { cell } from '../../../kit/panels';
import { icon, inline } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 430;
const at = within(630, HEIGHT);

/** Asks whether an order can use items from the warehouse. */
export default dialog(
  'board_order_view',
  { title: '仓库里有现成的', height: HEIGHT, options: { hideWhenClickMask: false } },
  [
    text('prompt', '完成该订单需要使用到仓库中以下物品', { ...type.body, at: at(315, 96), width: 540 }),
    inline(
      'items',
      24,
      { at: at(315, 200) },
      [1, 2, 3].map((place) =>
        cell(`order_cell0${place}`, { size: [120, 120], active: false }, [
          icon(`order_item0${place}`, 108, { at: [0, 2] }),
        ]),
      ),
    ),
    button('wait_btn', '等一下', { color: 'blue', width: 230, at: at(187, 334) }),
    button('go_btn', '使用', { width: 230, at: at(443, 334) }),
  ],
);
