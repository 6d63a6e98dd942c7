import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { button, priceButton } from '../../../kit/buttons';
import { cardBox } from '../../../kit/cardScreens';
import { icon, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 560;
const at = within(630, HEIGHT);

/**
 * Asks whether the player wants to buy more time for an order whose time has run out. The order gives a season's card
 * box.
 */
export default dialog('card_task_keep_view', { title: '再等一等？', height: HEIGHT, closes: false }, [
  node('box', { at: at(290, 196), size: [190, 190] }, [part(Sprite, { spriteFrame: cardBox.season })]),
  icon('clock', 104, { at: at(390, 238) }, 'clock'),
  text('content', '用 20 颗钻石，再留 10 分钟', { ...type.name, at: at(315, 318), width: 520, wraps: true }, [
    part(i18nLabel, { i18nKey: 'card_task_keep', i18nParams: ['20', '10'] }),
  ]),
  button('cancel_btn', '不留了', { color: 'blue', size: 'L', width: 236, at: at(180, 448) }),
  priceButton('ensure_btn', '20', {
    icon: 'res_2',
    size: 'L',
    width: 260,
    labelName: 'consume_count',
    at: at(442, 448),
  }),
  picture('spark', 'spark', { at: at(206, 134), scale: 1.2 }, { tint: 0xffc93d }),
]);
