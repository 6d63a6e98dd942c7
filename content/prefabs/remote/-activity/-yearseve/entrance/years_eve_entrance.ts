import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { eventCell } from '../../../../kit/event';
import { replacedPicture, whipArt } from '../../../../kit/zodiac';

/** The cell of the zodiac event in the order bar. */
export default eventCell('years_eve_entrance', {
  shows: node(
    'npc',
    { at: [0, -4] },
    [],
    [
      replacedPicture('head', 'head1', { at: [-12, 4] }),
      whipArt.picture('icon', 'banger', { at: [32, -6], scale: 0.56 }),
    ],
  ),
  counter: true,
  flying: part(AssetHolder, {
    prefabs: [asset('prefab', 'remote/-activity/-yearseve/entrance/add_marroon')],
  }),
});
