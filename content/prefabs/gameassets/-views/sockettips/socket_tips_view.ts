import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/FrameworkDefine';
import { color } from '#framework/style';
import { button, closeButton } from '../../../kit/buttons';
import { panel, ribbon } from '../../../kit/panels';
import { icon, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const size = [630, 470] as const;
/** Dark of its own: it also shows when nothing else could be loaded. */
const everywhere = { size: [2400, 3200] } as const;

export default screen(
  'socket_tips_view',
  {
    reference: 'SocketTipsView',
    options: { showMask: false, viewLayer: ViewLayer.Supreme, viewAnimation: ViewAnimation.Default },
  },
  [
    node('mask', everywhere, [
      sprite('white', everywhere, { tint: color.dim }),
      part(Opacity, { opacity: 189 }),
      part(BlockInput),
    ]),
    panel('panel', { size }),
    ribbon('title', '提示', { at: [0, 240] }),
    icon('guest', 120, { at: [0, 104] }, 'head/rabbit'),
    text('hint$Label', '', { ...type.heading, size: 28, at: [0, 22], width: 520, wraps: true }),
    text('uid$Label', '', { ...type.hint, font: 'digits', at: [0, -200] }),
    button('sure_button', '确定', { size: 'L', width: 320, at: [0, -120], labelName: 'sure$Label' }),
    closeButton({ at: [289, 212] }, 'close_button'),
  ],
);
