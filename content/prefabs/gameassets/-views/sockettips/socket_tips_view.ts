import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { closeButton } from '../../../kit/buttons';
import { NOTICE_HEIGHT, notice } from '../../../kit/notice';
import { panel, ribbon } from '../../../kit/panels';
import { sprite } from '../../../kit/picture';
import { screen } from '../../../kit/view';

/** Size of the dark background behind the window. */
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
    panel('panel', { size: [630, NOTICE_HEIGHT] }),
    ribbon('title', '提示', { at: [0, NOTICE_HEIGHT / 2 + 5] }),
    ...notice('head/rabbit', { hint: 'hint$Label', uid: 'uid$Label', button: ['sure_button', '确定', 'sure$Label'] }),
    closeButton({ at: [289, NOTICE_HEIGHT / 2 - 23] }, 'close_button'),
  ],
);
