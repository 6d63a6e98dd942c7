import { RichText } from '#engine/components/RichText';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { button, link, press } from '../../../kit/buttons';
import { within } from '../../../kit/place';
import { dialog } from '../../../kit/view';

const HEIGHT = 580;
const at = within(630, HEIGHT);

export default dialog(
  'privacy_view',
  { title: '隐私政策', height: HEIGHT, closes: false, options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false } },
  [
    node('text2', { at: at(315, 88), anchor: [0.5, 1], size: [510, 204] }, [
      part(RichText, { maxWidth: 510, color: color.ink7 }),
      press(),
    ]),
    node(
      'privacy_layout',
      { at: at(315, 356), size: [520, 48] },
      [],
      [link('Button', '《用户协议》', { at: [-110, 0] }), link('Button-001', '《隐私政策》', { at: [110, 0] })],
    ),
    button('no_btn', '不同意', { size: 'L', color: 'red', width: 252, at: at(177, 460) }),
    button('yes_btn', '同意', { size: 'L', width: 252, at: at(453, 460) }),
  ],
);
