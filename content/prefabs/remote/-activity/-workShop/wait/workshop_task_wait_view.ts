import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { press } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { tag } from '../../../../kit/marks';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const SIZE = [132, 96] as const;
const children = [
  node('click_btn', { size: SIZE, touch: [SIZE[0], 150] }, [...picture('', 'card', { size: SIZE }).parts, press()]),
  node('bell', { at: [0, 28], scale: 1.06 }, [
    part(Skeleton, { data: asset('spine', 'remote/-activity/-workShop/wait/bell_spine'), defaultAnimation: 'idle' }),
  ]),
  picture('tag', 'chip', { at: [0, -26], size: [104, 34] }, {}, [
    text('countdown$Label', '02:00', { ...type.number, size: 24, on: 'amount', color: 0xffffff }),
  ]),
  tag('tip_click_open', '提前开工', { at: [0, 82], width: 128 }),
  tag('tip_open_soon', '就要开工', { color: 'mint', at: [0, 82], width: 128, active: false }),
];

/** The bell among the orders: it rings for the next run. */
export default node('workshop_task_wait_view', { size: SIZE }, [lookUp(children)], children);
