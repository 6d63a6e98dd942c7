// A window with one special card. Each "content_" node contains the page of one card, and code shows only one of these
// nodes.
import { Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { closeButton } from '../../../kit/buttons';
import { CARD_SIZE } from '../../../kit/cardPage';
import { viewParts } from '../../../kit/view';

const CARDS = 'remote/-views/store/cards/';
const pages = [0, 1, 2, 3].map((page) => node(`content_${page}`, { size: CARD_SIZE, active: false }));
const children = [...pages, closeButton({ at: [CARD_SIZE[0] / 2 - 26, CARD_SIZE[1] / 2 - 23] })];

export default node(
  'store_hot_sale_quick_view',
  { size: CARD_SIZE },
  [
    ...viewParts(children, {
      options: { showMask: true, viewAnimation: ViewAnimation.Pop },
      assets: {
        prefabs: ['store_buy_all_view', 'store_buy_card_view', 'store_buy_ad_view', 'weekly_pass_view'].map((each) =>
          asset('prefab', CARDS + each),
        ),
        atlas: [asset('spriteAtlas', 'remote/-views/store/textures/goods')],
      },
    }),
    part(Widget, { horizontalCenter: 0, verticalCenter: 0 }),
  ],
  children,
);
