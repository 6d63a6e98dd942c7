import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, node, part } from '#engine/prefab/builder';
import { color, space } from '#framework/constants/style';
import { button, priceButton } from '../../../kit/buttons';
import { lookUp } from '../../../kit/cells';
import { offer } from '../../../kit/panels';
import { frame, icon, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 754;
const at = within(space.wide, HEIGHT);
/** Size of the list. A row has five slots of 104 units, with gaps of 15 units around them. */
const SHELF_SIZE = [610, 500] as const;
/** Size of the cover over the first four slots, which are for players with VIP rights. */
const COVER_SIZE = [474, 120] as const;

const cover = offer('vip_cover', { size: COVER_SIZE, at: [-59.5, -70] }, [
  picture('cloth', 'gingham-white', { size: [COVER_SIZE[0] - 16, COVER_SIZE[1] - 20], at: [0, 3] }, { tiled: true }),
  icon('crown', 76, { at: [-176, 4] }, 'icon_vip'),
  text('vip_label', '贵宾多四格', { ...type.name, size: 30, color: color.white, on: 'plum', at: [-48, 4], width: 170 }),
  button('vip_unlock_btn', '去看看', { size: 'S', color: 'gold', at: [152, 3] }),
]);

const price = [
  priceButton('unlock_btn', '30', {
    size: 'S',
    color: 'blue',
    width: 116,
    icon: 'res_2',
    iconName: 'prop_icon',
    labelName: 'cost',
    touch: [104, 88],
  }),
];
const lock = node('ware_lock', { size: [116, 64], active: false }, [lookUp(price)], price);

const content = node(
  'content',
  { size: SHELF_SIZE, anchor: [0.5, 1], at: [0, SHELF_SIZE[1] / 2] },
  [],
  [node('grid'), node('item'), cover, lock],
);
const view = node('view', { size: SHELF_SIZE }, [part(StencilMask)], [content]);

export default dialog(
  'ware_house_view',
  {
    title: '仓库',
    height: HEIGHT,
    width: space.wide,
    hasStatusBar: true,
    assets: {
      prefabs: ['ware_grid', 'ware_item'].map((name) => asset('prefab', `remote/warehouse/prefab/${name}`)),
      sprites: [frame('storage_bg03'), frame('item_shadow'), frame('res_2'), frame('res_3')],
    },
  },
  [
    text('hint', '点一下取出，关上仓库就回到棋盘', { ...type.body, at: at(351, 92), width: 560 }),
    text('empty_hint', '把东西从棋盘拖到仓库，就能收起来', {
      ...type.body,
      at: at(351, 92),
      width: 560,
      active: false,
    }),
    node('scrollview', { size: SHELF_SIZE, at: at(351, 372) }, [part(ScrollView, { content })], [view]),
    button('sort_btn', '整理', { color: 'blue', width: 220, at: at(351, 672) }),
  ],
);
