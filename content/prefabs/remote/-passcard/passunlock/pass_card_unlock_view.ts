import { asset, node } from '#engine/prefab/builder';
import { artOf } from '../../../kit/art';
import { button, priceButton } from '../../../kit/buttons';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const badges = artOf('remote/-passcard/passunlock/textures');
const HEIGHT = 560;
const at = within(630, HEIGHT);

/** Asks if the player wants to buy a level of a pass for diamonds. */
export default dialog(
  'pass_card_unlock_view',
  {
    title: '直接升级',
    height: HEIGHT,
    closes: false,
    assets: { atlas: [asset('spriteAtlas', 'remote/-passcard/passunlock/textures')] },
  },
  [
    badges.picture('levelBg', 'icon_crown', { at: at(315, 196), scale: 1.6 }),
    text('level', '13', { ...type.number, size: 60, color: 0x9a4e12, at: at(315, 192) }),
    text('prompt', '用钻石，马上升到这一级', { ...type.name, at: at(315, 318) }),
    button('cancel_btn', '再等等', { size: 'L', width: 240, color: 'blue', at: at(180, 440) }),
    priceButton('unlock_btn', '30', {
      size: 'L',
      width: 240,
      color: 'green',
      icon: 'res_2',
      labelName: 'price',
      at: at(450, 440),
    }),
    node('foot'),
  ],
);
