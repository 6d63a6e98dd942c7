import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { press } from '../../../../../kit/buttons';
import { lookUp } from '../../../../../kit/cells';
import { clock } from '../../../../../kit/people';
import { picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const SIZE = [204, 96] as const;
const art = artOf('remote/-activity/-chef/textures/chef');
const small = { ...type.number, size: 22 } as const;

const children = [
  node(
    'cook_place',
    { at: [-62, -8], scale: 0.52 },
    [],
    [
      node('mainSpine', {}, [
        part(Skeleton, {
          data: asset('spine', 'remote/-activity/-chef/exchange/spine/cook'),
          defaultAnimation: 'idle1',
          mix: 0.1,
        }),
      ]),
    ],
  ),
  node('click_btn', { size: SIZE, touch: [SIZE[0], 150] }, [...picture('', 'card', { size: SIZE }).parts, press()]),
  art.picture('flame', 'res_28', { at: [-70, 10], size: [50, 50] }),
  text('other_power_own$Label', '100', { ...type.number, size: 30, align: 'left', at: [-42, 12], width: 66 }),
  art.picture('change_power_icon', 'res_28', { at: [48, 14], size: [34, 34] }),
  text('change_power$Label', '+12', { ...small, align: 'left', at: [62, 13], width: 50 }),
  progressBar('exchange$ProgressBar', {
    width: 158,
    height: 26,
    at: [12, -24],
    label: '7/15',
    labelName: 'progress$Label',
  }),
  art.picture('bolt', 'icon_bolt', { at: [-70, -23], size: [34, 34] }),
  clock('clock', '已结束', { at: [38, 74], scale: 0.84 }),
];

/**
 * The cell of the chef event in the order bar. Spent energy fills the progress bar. A full bar gives energy for the
 * kitchen.
 */
export default node('chef_exchange_power_view', { size: SIZE }, [lookUp(children)], children);
