import { asset, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { eventCell } from '../../../../kit/event';
import { icon } from '../../../../kit/picture';

/** The cell of the dumpling kitchen in the order bar, with the progress of its pass. */
export default eventCell('yuanxiao_entrance', {
  shows: icon('dough', 74, {}, 'res_39'),
  pass: true,
  flying: part(AssetHolder, { prefabs: [asset('prefab', 'remote/-activity/-yuanxiao/entrance/add_res')] }),
});
