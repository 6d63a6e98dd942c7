import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { orderWidth } from '#tasks/cells/cellSize';
import { timedOrder } from '../../../../kit/timedOrders';

/** The cell of a timed order, with a helper of the workshop as the customer. */
export default timedOrder('workshop_task_bottom', [
  node('npc', { at: [60 - orderWidth(2) / 2, -4], scale: 0.74 }, [
    part(Skeleton, { data: asset('spine', 'remote/-activity/-workShop/npc-2/JLGF-npc'), mix: 0.1 }),
  ]),
]);
