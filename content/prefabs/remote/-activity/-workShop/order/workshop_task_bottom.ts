import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { orderWidth } from '#tasks/cells/cellSize';
import { orderWith } from '../../../../kit/orders';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const LEFT = -orderWidth(2) / 2;

/** An order of the workshop: its helper, the time of the run below, and how many are done. */
export default orderWith(
  'workshop_task_bottom',
  [
    picture('clock_chip', 'chip', { at: [0, -64], size: [104, 36] }, {}, [
      text('countdown', '15:00', { ...type.number, size: 24, on: 'amount', color: 0xffffff }),
    ]),
    node('countdown_spine', { at: [LEFT + 8, -34], scale: 0.72, active: false }, [
      part(Skeleton, {
        data: asset('spine', 'gameassets/-views/task-3/spine/JLGF-dingdandaojishi'),
        defaultAnimation: 'idle',
      }),
    ]),
    picture('count_badge', 'round-gold', { at: [LEFT + 8, 40], size: [46, 52] }, {}, [
      text('count', '0', { ...type.number, size: 26, on: 'gold', color: 0xffffff, at: [0, 4], width: 40 }),
    ]),
  ],
  [
    node('npc', { at: [LEFT + 60, -4], scale: 0.74 }, [
      part(Skeleton, { data: asset('spine', 'remote/-activity/-workShop/npc-2/JLGF-npc'), mix: 0.1 }),
    ]),
  ],
);
