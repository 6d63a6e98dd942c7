import { asset, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { eventCell } from '../../../../../kit/event';
import { icon } from '../../../../../kit/picture';

/** The cell of the mini board event in the order bar, with the progress of its pass. */
export default eventCell('mid_atum_entrance', {
  shows: icon('light', 76, {}, 'res_36'),
  pass: true,
  flying: part(AssetHolder, {
    prefabs: [asset('prefab', 'remote/-activity/-midautumn/entrance/prefab/add_item_animation')],
  }),
});
