import { node } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { press } from '../../../../kit/buttons';
import { grid, within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');
const HEIGHT = 560;
const at = within(630, HEIGHT);
const places = grid(3, 2, [150, 160], 20);
const FACES = ['gold_1', 'gold_2', 'gold_3', 'gold_4', 'gold_5', 'gold_6'] as const;

/** The window in which the player chooses the number that a golden die shows. */
export default dialog(
  'lucky_dice_view',
  { title: '金骰子', height: HEIGHT, options: { hideWhenClickMask: false, destroyWhenClose: true } },
  [
    text('held', '想走几步，就选几点', { ...type.body, size: 28, at: at(315, 100) }),
    text('won', '奖你走一次，想走几步？', { ...type.body, size: 28, at: at(315, 100), active: false }),
    node(
      'dice_container',
      { at: at(315, 316) },
      [],
      FACES.map((face, i) =>
        node(`face_${i + 1}`, { at: places[i] ?? [0, 0], size: [130, 150] }, [press()], [art.picture('die', face)]),
      ),
    ),
  ],
);
