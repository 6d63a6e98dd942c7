import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { hollow } from '../../../../../kit/panels';
import { icon, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const daily = artOf('remote/-activity/-mainLineBp/passcard/textures/daily');
const HEIGHT = 760;
const at = within(630, HEIGHT);

/** The invitation to the daily tasks. The button starts them. */
export default dialog(
  'main_line_open_panel_view',
  { title: '小屋日常', height: HEIGHT, button: { name: 'go_btn', label: '开始' } },
  [
    node('friend', { at: at(315, 424), scale: 0.74 }, [
      part(Skeleton, { data: asset('spine', 'remote/-passCard/remind/spine/Snack'), defaultAnimation: 'idle' }),
    ]),
    hollow('how', { at: at(315, 504), size: [534, 112] }, [
      node('points', { at: [-160, 4], size: [84, 84] }, [daily.sprite('point', { size: [84, 84] })]),
      picture('next', 'sign-next', { at: [-84, 4], size: [52, 52] }, { tint: 0xdb9150 }),
      icon('gift', 84, { at: [-10, 4] }, 'gift'),
      text('tasks', '每天做几件小事', { ...type.name, size: 24, at: [150, 22], width: 200 }),
      text('days', '28 天，31 份礼物', { ...type.name, size: 24, at: [150, -16], width: 200 }),
    ]),
  ],
);
