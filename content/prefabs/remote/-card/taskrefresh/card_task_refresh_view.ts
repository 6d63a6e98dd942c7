import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { button } from '../../../kit/buttons';
import { cardBox } from '../../../kit/cardScreens';
import { commonAtlas, icon } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 560;
const at = within(630, HEIGHT);

/** Asks whether the player wants to watch a video to replace an order that gives a card box. */
export default dialog(
  'card_task_refresh_view',
  { title: '换一张订单', height: HEIGHT, closes: false, assets: { atlas: [commonAtlas] } },
  [
    node('box', { at: at(290, 190), size: [186, 186] }, [part(Sprite, { spriteFrame: cardBox.main })]),
    icon('film', 112, { at: at(396, 232) }, 'icon_video'),
    text('content', '看一小段视频，换别的东西来做', { ...type.name, at: at(315, 308), width: 520, wraps: true }),
    button('cancel_btn', '先不换', { color: 'blue', size: 'L', width: 236, at: at(180, 448) }),
    button('refresh_btn', '换一张', {
      icon: 'icon_video',
      iconName: 'icon_ad',
      size: 'L',
      width: 260,
      at: at(442, 448),
    }),
  ],
);
