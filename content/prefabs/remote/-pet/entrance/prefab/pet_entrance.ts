import { node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { press } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { cat, fish } from '../../../../kit/hungryCat';
import { passGauge } from '../../../../kit/passEntrance';
import { clock } from '../../../../kit/people';
import { picture } from '../../../../kit/picture';

const SIZE = [148, 96] as const;
const children = [
  picture('bg', 'card', { size: SIZE }),
  cat('cat', 'Hungry', { at: [0, -16], scale: 0.44 }),
  node('bowl', { at: [0, 8] }),
  ...passGauge(128, [0, -30], 'before'),
  clock('clock', '已结束', { at: [0, -66], scale: 0.84 }),
  node('click_btn', { size: SIZE, touch: [SIZE[0], 200] }, [press()]),
];

/** The cell of the hungry cat event in the order bar. An animation moves fish into the cat's bowl. */
export default node(
  'pet_entrance',
  { size: SIZE },
  [lookUp(children), part(AssetHolder, { sprites: [fish] })],
  children,
);
