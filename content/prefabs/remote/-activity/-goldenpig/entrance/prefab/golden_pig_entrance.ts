import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { artOf } from '../../../../../kit/art';
import { eventCell } from '../../../../../kit/event';

const FOLDER = 'remote/-activity/-goldenpig/entrance';
const art = artOf(`${FOLDER}/textures/gold_pig_entrance`);

/** The cell of the golden pig in the order bar, with the pig's current multiplier. */
export default eventCell('golden_pig_entrance', {
  shows: node(
    'pig',
    {},
    [],
    [
      node('spine', { at: [-20, -2] }, [
        part(Skeleton, { data: asset('spine', `${FOLDER}/spine/pig`), defaultAnimation: 'Idle1' }),
      ]),
      art.picture('multi', 'mult1', { at: [32, -12] }),
    ],
  ),
  flying: part(AssetHolder, { atlas: [art.atlas], sprites: [art.frame('jindou')] }),
});
