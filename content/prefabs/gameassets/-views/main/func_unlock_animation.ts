import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The animation of a tab that is unlocked. */
export default node('func_unlock_animation', {}, [
  part(Skeleton, { data: asset('spine', 'gameassets/-views/main/spine/Hit3') }),
]);
