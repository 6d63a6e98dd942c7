import { ViewLayer } from '#framework/FrameworkDefine';
import { button, press } from '../../../kit/buttons';
import { icon } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

export default dialog(
  'login_tips_view',
  { title: '提示', height: 470, options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false } },
  [
    icon('guest', 120, { at: [0, 104] }, 'head/bear'),
    text('hint', '', { ...type.heading, size: 28, at: [0, 22], width: 520, wraps: true }),
    text('uid', '', { ...type.hint, at: [0, -196], touch: [300, 88] }, [press()]),
    button('btn', '再试一次', { size: 'L', width: 320, at: [0, -120] }),
  ],
);
