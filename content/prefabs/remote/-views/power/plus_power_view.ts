import { node, part } from '#engine/prefab/builder';
import { SetSwitch } from '#shell/settings/SetSwitch';
import { button, helpButton, press, priceButton, touch } from '../../../kit/buttons';
import { hollow } from '../../../kit/panels';
import { icon, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 726;
const at = within(630, HEIGHT);
const MAIN = { size: 'L', width: 360 } as const;

const price = priceButton('price', '10', { ...MAIN, icon: 'res_2', color: 'blue', labelName: 'price_label' });
const free = button('free', '免费', { ...MAIN, active: false });
const off = picture('close_show', 'switch-off');
const on = picture('open_show', 'switch-on', { active: false });

export default dialog('plus_power_view', { title: '补充体力', height: HEIGHT }, [
  hollow('diamond_card', { at: at(315, 236), size: [534, 304] }, [
    picture('glow', 'glow', { at: [0, 40], size: [360, 300] }),
    icon('bolt', 190, { at: [0, 48] }, 'res_1'),
    text('diamond_value', '×100', { ...type.amount, size: 56, at: [0, -72] }),
    text('note', '不限次数', { ...type.hint, at: [0, -124] }),
  ]),
  node(
    'diamond_btn',
    { ...touch, at: at(315, 466), size: [360, 108] },
    [press()],
    [
      node(price.data.name, price.data, price.parts.slice(0, 1), price.children),
      node(free.data.name, free.data, free.parts.slice(0, 1), free.children),
    ],
  ),
  hollow('double_bet', { at: at(315, 602), size: [534, 104] }, [
    icon('energies', 72, { at: [-208, 0] }, 'energies'),
    text('double_label', '双倍体力', { ...type.name, align: 'left', at: [-152, 0] }),
    helpButton('question', { at: [2, 0], side: 44 }),
    node(
      'double_switch',
      { ...touch, at: [194, 0], size: [104, 56] },
      [press(), part(SetSwitch, { close_show: off, open_show: on })],
      [off, on],
    ),
  ]),
]);
