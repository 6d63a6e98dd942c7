import { button } from '../../../../kit/buttons';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';
import { signArt } from '../../../../kit/zodiac';

const HEIGHT = 560;
const at = within(630, HEIGHT);

/** Asks before the player exchanges the dragon for an ordinary reward. */
export default dialog(
  'zodiac_tips_view',
  {
    title: '真的换掉龙吗',
    height: HEIGHT,
    closes: true,
    options: { destroyWhenClose: true, hideWhenClickMask: false },
  },
  [
    signArt.picture('sign', 'z2110005', { at: at(315, 176) }),
    text('words', '龙也有自己的搭档。\n凑齐了再一起祈愿，礼物更好。', {
      ...type.body,
      size: 28,
      at: at(315, 278),
      width: 520,
      wraps: true,
    }),
    button('no_btn', '再等等', { color: 'blue', size: 'L', width: 240, at: at(180, HEIGHT - 92) }),
    button('yes_btn', '祈愿', { size: 'L', width: 240, at: at(450, HEIGHT - 92) }),
  ],
);
