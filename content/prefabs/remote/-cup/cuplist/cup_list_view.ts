import { asset } from '#engine/prefab/builder';
import { roundButton } from '../../../kit/buttons';
import { scroll } from '../../../kit/lists';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 1044;

/** The list of all cups, with a button that opens the cabinet of trophies. */
export default dialog(
  'cup_list_view',
  {
    title: '杯赛',
    height: HEIGHT,
    width: 702,
    assets: { prefabs: [asset('prefab', 'remote/-cup/cuplist/item')] },
  },
  [
    roundButton('icon_trophy', 'trophy', { color: 'gold', side: 92, at: [-292, HEIGHT / 2 - 74] }),
    text('hint', '换一个地方住几天，带一座奖杯回家', { ...type.hint, size: 24, at: [28, HEIGHT / 2 - 88] }),
    scroll('scroll', { size: [646, HEIGHT - 176], at: [0, -54], gap: 16, padding: 8 }),
  ],
);
