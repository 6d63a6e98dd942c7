import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The burst where moving icons arrive. */
export default node('res_hit_animation', {}, [
  part(Skeleton, { data: asset('spine', 'gameassets/-views/main/spine/BurstFX') }),
]);
