import { RichText } from '#engine/components/RichText';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, priceButton } from '../../../kit/buttons';
import { cell } from '../../../kit/panels';
import { icon } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { dialog } from '../../../kit/view';

const HEIGHT = 490;
const WIDTH = 500;
const at = within(630, HEIGHT);
const main = { width: 230, at: at(443, 394) } as const;

const words = node('prompt_text', { at: at(315, 240), size: [WIDTH, 100], anchor: [0.5, 1] }, [
  part(RichText, {
    fontSize: 26,
    maxWidth: WIDTH,
    color: color.ink7,
    text: '温馨提醒：该物品价值较高，出售后可能会影响后续游戏推进。',
  }),
]);

/** Asks the player whether to sell an item, throw it away, or spend diamonds on it. */
export default dialog(
  'sale_prompt_view',
  {
    title: '出售提醒',
    height: HEIGHT,
    closes: false,
  },
  [
    cell('item', { at: at(315, 146), size: [130, 130] }, [icon('item_icon', 116, { at: [0, 2] })]),
    words,
    button('cancel_btn', '取消', { color: 'blue', width: 230, at: at(187, 394) }),
    priceButton('dia_btn', '确定', { ...main, icon: 'res_2', active: false }),
    button('sale_btn', '出售', main),
    button('discard_btn', '丢弃', { ...main, color: 'red', active: false }),
  ],
);
