// The window in which the player copies a link to pay in a browser.
import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button } from '../../../kit/buttons';
import { hollow } from '../../../kit/panels';
import { inline } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { sheetPicture } from '../../../kit/store';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 740;
const at = within(630, HEIGHT);
const LINKS = 'remote/-qqPopUp/iosPurchase/textures/links';

export default dialog(
  'ios_purchase_view',
  {
    title: '去浏览器付款',
    height: HEIGHT,
    options: { showMask: true },
    assets: {
      sprites: (['bg_qq', 'bg_dy'] as const).map((each) => asset('spriteFrame', atlasFrame(LINKS, each))),
    },
  },
  [
    sheetPicture('PopBG', LINKS, 'bg_qq', { at: at(315, 250), size: [480, 280] }),
    hollow('sum', { at: at(315, 448), size: [534, 88] }, [
      inline('amount_row', 10, { at: [0, 2] }, [
        text('amount_label', '要付', { ...type.name, color: color.ink7 }),
        text('unit', '￥', { ...type.number, size: 36 }),
        text('amount', '6', { ...type.number, size: 40 }),
      ]),
    ]),
    text('hint', '复制链接，在浏览器里打开', { ...type.body, size: 26, at: at(315, 526) }),
    button('to_buy_btn', '复制链接', { size: 'L', width: 360, at: at(315, 624) }),
  ],
);
