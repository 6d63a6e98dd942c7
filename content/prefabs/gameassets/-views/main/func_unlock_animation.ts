import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The lock of a tab breaks. */
export default node('func_unlock_animation', {}, [
  part(Skeleton, { data: asset('spine', 'gameassets/-views/main/spine/Hit3') }),
]);
