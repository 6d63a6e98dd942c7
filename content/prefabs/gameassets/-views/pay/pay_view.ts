// The window before a payment. It explains how to pay in a customer service chat. If the player pays with play money
// instead of real money, it shows the goods.

import { HorizontalAlign } from '#engine/components/Label';
import { RichText } from '#engine/components/RichText';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, closeButton } from '../../../kit/buttons';
import { hollow } from '../../../kit/panels';
import { icon, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 700;
const at = within(630, HEIGHT);

export default dialog('pay_view', { title: '充值', height: HEIGHT, closes: false, options: { showMask: true } }, [
  // A drawing of the chat. The icon that the player must tap there is in the lower right corner.
  hollow('page', { at: at(315, 246), size: [300, 290] }, [
    picture('said_1', 'round', { at: [-34, 96], size: [190, 40] }, { tint: color.milk0 }),
    picture('said_2', 'round', { at: [34, 40], size: [190, 40] }, { tint: color.mint2 }),
    picture('said_3', 'round', { at: [-54, -16], size: [150, 40] }, { tint: color.milk0 }),
    picture('light', 'glow', { at: [92, -88], size: [200, 200] }, { tint: color.gold3 }),
    icon('here', 88, { at: [92, -88] }, 'gift'),
  ]),
  hollow('till', { at: at(315, 246), size: [460, 250], active: false }, [
    picture('shine', 'glow', { at: [0, 64], size: [240, 200] }, { tint: color.gold3 }),
    icon('coins', 116, { at: [0, 58] }, 'res_3'),
    text('goods_label', '60钻石', { ...type.heading, at: [0, -28], width: 400 }),
    text('price_label', '￥6', { ...type.number, size: 52, at: [0, -82] }),
  ]),
  node('hint', { at: at(315, 468), size: [520, 120] }, [
    part(RichText, {
      text: '即将进入客服会话。在客服会话中点击<color=#d64a4a>右下角图片</color>即可开始充值。',
      fontSize: 28,
      maxWidth: 520,
      horizontalAlign: HorizontalAlign.Center,
      color: color.ink7,
    }),
  ]),
  button('ok_btn', '去充值', { size: 'L', width: 360, at: at(315, 596), labelName: 'ok_label' }),
  closeButton({ at: at(604, 23) }, 'close_button'),
]);
