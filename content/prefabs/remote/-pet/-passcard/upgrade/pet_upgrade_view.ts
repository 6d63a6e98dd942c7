import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../kit/art';
import { cat } from '../../../../kit/hungryCat';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const art = artOf('remote/-passCard/trail/textures/pass');
const letters = [...'猫咪饱啦'].map((letter, i) =>
  node(
    `text${i + 1}`,
    { at: [(i - 1.5) * 96, -210], scale: 0 },
    [part(Opacity, { opacity: 0 })],
    [text('letter', letter, { ...type.ribbon, size: 88 })],
  ),
);

/** Announces a new level of the cat's pass. */
export default screen('pet_upgrade_view', { options: { destroyWhenClose: true } }, [
  art.picture('light', 'halo', { at: [0, 80], size: [460, 460], scale: 2 }),
  node(
    'upgrade_bg',
    { at: [0, 80] },
    [],
    [
      cat('cat', 'RightIconIdle', { at: [0, -170], scale: 1.15 }),
      art.picture('bloom', 'bloom', { at: [150, -110], scale: 2 }),
      text('level$Label', '12', { ...type.number, size: 64, color: color.gold9, at: [150, -105] }),
    ],
  ),
  ...letters,
]);
