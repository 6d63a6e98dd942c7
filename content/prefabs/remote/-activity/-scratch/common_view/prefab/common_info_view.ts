import { HorizontalAlign, VerticalAlign } from '#engine/components/Label';
import { RichText } from '#engine/components/RichText';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { button } from '../../../../../kit/buttons';
import { inline } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { dialog } from '../../../../../kit/view';

const art = artOf('remote/-activity/-scratch/main/textures/card');
const HEIGHT = 470;
const at = within(630, HEIGHT);

/** The prompt of the scratch card event. It has one button, or two buttons of which the larger one cancels. */
export default dialog(
  'common_info_view',
  {
    title: '换一张新卡',
    ribbonWidth: 480,
    height: HEIGHT,
    options: { hideWhenClickMask: false },
    behind: [art.picture('cat', 'cat', { at: [-150, HEIGHT / 2 + 92], scale: 0.8 })],
  },
  [
    node('content_text', { at: at(315, 176), size: [510, 132] }, [
      part(RichText, {
        text: '大奖还藏在里面，真的要换一张新卡吗？',
        fontSize: 30,
        color: color.ink7,
        maxWidth: 510,
        horizontalAlign: HorizontalAlign.Center,
        verticalAlign: VerticalAlign.Center,
      }),
    ]),
    inline('btn_container_1', 24, { at: at(315, 350) }, [
      button('sure_btn_1', '还是要', { size: 'L', width: 220, color: 'blue' }),
      button('cancel_btn', '再想想', { size: 'L', width: 284 }),
    ]),
    inline('btn_container_2', 0, { at: at(315, 350), active: false }, [
      button('sure_btn_2', '好的', { size: 'L', width: 360 }),
    ]),
  ],
);
