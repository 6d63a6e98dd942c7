import { asset, node } from '#engine/prefab/builder';
import { panel } from '../../../../kit/panels';
import { screen } from '../../../../kit/view';

/** What a producer gives; the view makes the panel as high as its rows. */
export default screen(
  'merge_line_item_detail_view',
  { assets: { prefabs: [asset('prefab', 'gameassets/-views/mergeline/prefabs/merge_line_item_container')] } },
  [panel('bg_node_layer', { size: [560, 180] }), node('item_layer')],
);
