import { ViewLayer } from '#framework/FrameworkDefine';
import { press } from '../../../kit/buttons';
import { icon } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

export default dialog(
  'login_ban_prompt_view',
  { title: '提示', height: 420, closes: false, options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false } },
  [
    icon('guest', 120, { at: [0, 80] }, 'clock'),
    text('hint', '', { ...type.heading, size: 28, at: [0, 0], width: 520, wraps: true }),
    text('uid', '', { ...type.hint, at: [0, -160], touch: [300, 88] }, [press()]),
  ],
);
