import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** A short effect at the point where moving icons arrive. */
export default node('res_hit_animation', {}, [
  part(Skeleton, { data: asset('spine', 'gameassets/-views/main/spine/BurstFX') }),
]);
