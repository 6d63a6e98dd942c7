import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { PopIn } from '#framework/widgets/PopIn';
import { artOf } from '../../../kit/art';
import { ribbon } from '../../../kit/panels';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const art = artOf('remote/-passCard/trail/textures/pass');

/** Announces a new level of a pass. */
export default screen('pass_card_upgrade_view', { options: { destroyWhenClose: true } }, [
  art.picture('halo', 'halo', { at: [0, 100], size: [900, 900] }),
  node(
    'flower',
    { at: [0, 110] },
    [part(PopIn, { delay: 0.1 })],
    [
      art.picture('bloom', 'bloom', { scale: 3.4 }),
      text('level', '12', { ...type.number, size: 110, color: color.gold9, at: [0, 8] }),
    ],
  ),
  ribbon('title', '开花啦', { at: [0, -140] }),
]);
