import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { space } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { button } from '../../../../../kit/buttons';
import { eventCell } from '../../../../../kit/event';
import { tag } from '../../../../../kit/marks';
import { picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-halloween/entrance';
const POT_SCALE = 0.88;
const side = Math.ceil(space.touch / POT_SCALE);
const TOUCH_SIZE = [side, side] as const;

/**
 * The cell of the pot event in the order bar. In front of the pot, it shows for example the player's place in the
 * match.
 */
export default eventCell('halloween_entrance', {
  shows: node(
    'match',
    {},
    [],
    [
      node('pinata', { at: [0, 4], scale: 0.86 }, [
        part(Skeleton, { data: asset('spine', `${FOLDER}/spine/pinata`), defaultAnimation: 'Idle', skin: 'Pumpkin' }),
      ]),
      picture('rank_bg', 'medal-gold', { at: [-46, 20], size: [42, 44], active: false }, {}, [
        text('rank', '1', { ...type.number, size: 24, on: 'gold', at: [0, 2] }),
      ]),
      tag('isMatching', '找伙伴', { color: 'mint', at: [-10, -2], scale: 0.88, active: false }),
      // The event's code changes the scale of "max".
      node('max', { at: [55, 4], active: false }, [], [tag('max_tag', '满', { width: 66, scale: 0.88 })]),
      button('startMatching', '开敲', {
        size: 'S',
        width: 108,
        touch: TOUCH_SIZE,
        at: [0, -4],
        scale: POT_SCALE,
        active: false,
      }),
    ],
  ),
  flying: part(AssetHolder, { prefabs: [asset('prefab', `${FOLDER}/prefab/add_item_animation`)] }),
});
