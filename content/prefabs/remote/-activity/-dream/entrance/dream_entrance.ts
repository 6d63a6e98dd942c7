import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { eventCell } from '../../../../kit/event';
import { icon } from '../../../../kit/picture';

/** The cell of the dream event in the order bar: the next large reward, and the stars needed for it. */
export default eventCell('dream_entrance', {
  shows: node(
    'goal',
    {},
    [],
    [icon('reward', 72, { at: [14, 2] }, 'gift'), icon('star', 46, { at: [-36, -6] }, 'res_0')],
  ),
  flying: part(AssetHolder, { prefabs: [asset('prefab', 'remote/-activity/-dream/entrance/dream_star')] }),
});
