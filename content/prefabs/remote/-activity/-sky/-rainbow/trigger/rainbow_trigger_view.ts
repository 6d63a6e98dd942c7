import { hollow } from '../../../../../kit/panels';
import { within } from '../../../../../kit/place';
import { skyArt as art, skyFigure } from '../../../../../kit/sky';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 680;
const at = within(630, HEIGHT);

export default dialog(
  'rainbow_trigger_view',
  {
    title: '彩虹来啦',
    height: HEIGHT,
    closes: false,
    options: { hideWhenClickMask: false, destroyWhenClose: true },
    button: { name: 'click_btn', label: '追上它' },
  },
  [
    hollow('stage', { at: at(315, 210), size: [534, 250] }, [
      art.picture('sky', 'vista', { size: [518, 234] }),
      art.picture('arch', 'rainbow', { size: [440, 226] }),
      skyFigure('me', 'common/spine/balloon', 'idle', { at: [0, -100], scale: 0.9 }, 'Me'),
    ]),
    text('words', '彩虹消失前到达云端，\n多得一份彩虹礼物！', {
      ...type.body,
      size: 28,
      at: at(315, 388),
      width: 500,
      wraps: true,
    }),
  ],
);
