import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, node, part } from '#engine/prefab/builder';
import { line } from '../../../../kit/panels';
import { picture } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 820;
const at = within(630, HEIGHT);
const LIST = [534, 420] as const;

const content = node(
  'content',
  { anchor: [0.5, 1], at: [0, LIST[1] / 2], size: LIST },
  [],
  [node('item_select', {}, [], [picture('content', 'select', { size: [124, 124] })])],
);
const list = node(
  'merge_item_scrollview',
  { at: at(315, 302), size: LIST },
  [part(ScrollView, { content })],
  [node('view', { size: [LIST[0], LIST[1] + 60] }, [part(StencilMask)], [content])],
);

/** All levels of an item's line, and the things that make them. */
export default dialog(
  'merge_line_view',
  {
    title: '合成路线',
    height: HEIGHT,
    assets: { prefabs: [asset('prefab', 'gameassets/-views/mergeline/prefabs/merge_line_item_container')] },
  },
  [
    list,
    line('source_spacing', 534, { at: at(315, 560) }),
    text('source_title', '从哪里来', { ...type.name, size: 26, at: at(315, 592) }),
    node('source_item_bg', { at: at(315, 692), size: [500, 104] }),
    node('prop_locate', { at: at(315, 302) }),
  ],
);
