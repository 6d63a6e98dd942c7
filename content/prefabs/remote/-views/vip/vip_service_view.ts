// The window with a QR code for customer support. A tap saves the picture of the code.
import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { press } from '../../../kit/buttons';
import { lookUp } from '../../../kit/cells';
import { tickBox } from '../../../kit/choices';
import { hollow } from '../../../kit/panels';
import { icon, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 900;
const at = within(630, HEIGHT);
const CODE_SIZE = [318, 318] as const;

const place = [
  hollow('ground', { size: [534, 448] }),
  picture('paper', 'card', { size: [346, 350], at: [0, 38] }),
  node('image', { size: CODE_SIZE, at: [0, 41], active: false }, [part(Sprite), press()]),
  icon('loading', 96, { at: [0, 40] }, 'loading'),
  text('welcome_hint', '微信扫一扫', { ...type.name, at: [0, -158], active: false }),
  text('save_hint', '点图片，存进相册', { ...type.body, color: color.ink5, at: [0, -194], active: false }),
];

export default dialog('vip_service_view', { title: '专属管家', height: HEIGHT, options: { showMask: true } }, [
  icon('guest', 120, { at: at(315, 150) }, 'head/rabbit'),
  text('hello', '有事尽管找糯米，马上就到', { ...type.heading, size: 30, at: at(315, 238), width: 534 }),
  node('bg', { at: at(315, 500), size: [534, 448] }, [lookUp(place)], place),
  tickBox('switch', { at: at(196, 800) }),
  text('switch_label', '以后不再提醒', { ...type.body, size: 28, align: 'left', at: at(236, 798) }),
]);
