import { RichText } from '#engine/components/RichText';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/FrameworkDefine';
import { color } from '#framework/style';
import { button, link, press } from '../../../kit/buttons';
import { dialog } from '../../../kit/view';

export default dialog(
  'privacy_view',
  { title: '隐私政策', height: 640, closes: false, options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false } },
  [
    node('text2', { at: [0, 222], anchor: [0.5, 1], size: [510, 300] }, [
      part(RichText, { fontSize: 24, maxWidth: 510, color: color.ink7 }),
      press(),
    ]),
    node(
      'privacy_layout',
      { at: [0, -112], size: [520, 48] },
      [],
      [link('Button', '《用户协议》', { at: [-110, 0] }), link('Button-001', '《隐私政策》', { at: [110, 0] })],
    ),
    button('no_btn', '不同意', { color: 'grey', width: 220, at: [-130, -216] }),
    button('yes_btn', '同意', { width: 220, at: [130, -216] }),
  ],
);
