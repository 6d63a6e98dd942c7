import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { dimOpacity } from '#framework/constants/style';
import { tag } from '../../../../kit/marks';
import { panel } from '../../../../kit/panels';
import { screen } from '../../../../kit/view';

/**
 * Distances from the edges of the parent to the edges of the paper. They are negative, because the paper is larger than
 * the parent.
 */
const PAPER_EDGES = { left: -20, right: -20, top: -22, bottom: -34, mode: AlignMode.Always } as const;
const PAPER_SIZE = [600, 236] as const;
const heading = tag('heading', '会做这些', { width: 168 });
const HEADING_EDGES = { top: -46, mode: AlignMode.Always } as const;

/** The window with the items that a producer can drop. Code adapts its height to the number of rows. */
export default screen(
  'merge_line_item_detail_view',
  {
    options: { maskOpacity: dimOpacity.room, viewAnimation: ViewAnimation.Pop },
    assets: { prefabs: [asset('prefab', 'gameassets/-views/mergeline/prefabs/merge_line_item_container')] },
  },
  [
    node(
      'bg_node_layer',
      { size: [560, 180] },
      [],
      [
        node('paper', { size: PAPER_SIZE }, [...panel('panel', { size: PAPER_SIZE }).parts, part(Widget, PAPER_EDGES)]),
        node(heading.data.name, heading.data, [...heading.parts, part(Widget, HEADING_EDGES)], heading.children),
      ],
    ),
    node('item_layer'),
  ],
);
