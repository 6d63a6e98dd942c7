// A shelf of the store with avatar frames or business cards for the player's profile. Code adds its cells.
import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { lookUp } from '../../../../kit/cells';
import { clock, heading } from '../../../../kit/storeParts';

const LAYERS = ['item_bg_layer', 'item_img_layer', 'item_btn_layer', 'item_btn_label_layer'] as const;
const PARTS = [
  'parts/store_item_bg',
  'score/long_item',
  'score/prop_img',
  'parts/store_item_btn',
  'parts/store_item_btn_label',
];

const children = [
  heading('UI_shop_title_text_10', { at: [0, -33] }),
  clock('00:00:00', { at: [222, -33] }),
  node(
    'item_layer',
    { size: [750, 300], anchor: [0.5, 1], at: [0, -66] },
    [],
    LAYERS.map((name) => node(name)),
  ),
];

export default node(
  'score_item',
  { size: [750, 366], anchor: [0.5, 1] },
  [
    lookUp(children),
    part(AssetHolder, { prefabs: PARTS.map((path) => asset('prefab', `remote/-views/store/${path}`)) }),
  ],
  children,
);
