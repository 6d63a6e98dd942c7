import { color } from '#framework/constants/style';
import { button, roundButton } from '../../../../../kit/buttons';
import { hollow } from '../../../../../kit/panels';
import { picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { starArt as art, stars } from '../../../../../kit/stars';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 760;
const at = within(630, HEIGHT);

export default dialog(
  'fans_war_open_view',
  { title: '粉丝见面会', height: HEIGHT, closes: false, options: { destroyWhenClose: true } },
  [
    hollow('select_panel', { at: at(315, 270), size: [534, 340] }, [
      art.picture('light', 'vista', { size: [518, 324] }),
      picture('glow', 'glow', { size: [420, 420], at: [0, 10] }, { tint: color.gold3, additive: true }),
      stars('character_sample', { at: [0, -134], scale: 1.35 }),
      roundButton('left_arrow', 'sign-back', { at: [-214, 0] }),
      roundButton('right_arrow', 'sign-next', { at: [214, 0] }),
    ]),
    text('words', '选一位明星上台。\n合成得越多，粉丝越多！', {
      ...type.body,
      size: 28,
      at: at(315, 468),
      width: 500,
      wraps: true,
    }),
    button('back', '再想想', { size: 'L', width: 210, color: 'blue', at: at(165, HEIGHT - 100) }),
    button('go', '上台', { size: 'L', width: 290, at: at(435, HEIGHT - 100) }),
  ],
);
