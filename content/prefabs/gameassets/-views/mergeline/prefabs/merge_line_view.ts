import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, node, part } from '#engine/prefab/builder';
import { priceButton } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { chip } from '../../../../kit/marks';
import { cell, line } from '../../../../kit/panels';
import { picture, sprite } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const OFFER_SIZE = [534, 118] as const;
const HEIGHT = 950;
const at = within(630, HEIGHT);
const LIST_SIZE = [534, 420] as const;

const content = node(
  'content',
  { anchor: [0.5, 1], at: [0, LIST_SIZE[1] / 2], size: LIST_SIZE },
  [],
  [node('item_select', {}, [], [picture('content', 'select', { size: [124, 124] })])],
);
const list = node(
  'merge_item_scrollview',
  { at: at(315, 302), size: LIST_SIZE },
  [part(ScrollView, { content })],
  [node('view', { size: [LIST_SIZE[0], LIST_SIZE[1] + 60] }, [part(StencilMask)], [content])],
);

const from = within(...OFFER_SIZE);
const offered = [
  cell('sale_cell', { size: [90, 90], at: from(62, 59) }, [node('sale_icon', { size: [76, 76] }, [part(Sprite, {})])]),
  text('sale_words', '今天可以直接买', { ...type.name, size: 25, align: 'left', at: from(122, 38), width: 390 }),
  chip('sale_time', '13时45分', {
    width: 168,
    height: 38,
    icon: 'clock',
    labelName: 'sale_time_label',
    at: from(212, 80),
  }),
  priceButton('buy_btn', '5', { width: 156, icon: 'res_2', color: 'blue', labelName: 'price', at: from(440, 59) }),
];

/** The window with all levels of an item line, and some of the producers that drop its items. */
export default dialog(
  'merge_line_view',
  {
    title: '合成路线',
    height: HEIGHT,
    assets: { prefabs: [asset('prefab', 'gameassets/-views/mergeline/prefabs/merge_line_item_container')] },
  },
  [
    list,
    node(
      'sale',
      { size: OFFER_SIZE, at: at(315, 580) },
      [sprite('card', { size: OFFER_SIZE }), lookUp(offered)],
      offered,
    ),
    line('source_spacing', 534, { at: at(315, 690) }),
    text('source_title', '从哪里来', { ...type.name, size: 26, at: at(315, 722) }),
    node('source_item_bg', { at: at(315, 822), size: [500, 104] }),
    node('prop_locate', { at: at(315, 302) }),
  ],
);
