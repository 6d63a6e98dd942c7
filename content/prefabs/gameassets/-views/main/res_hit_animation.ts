import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The burst where something gained lands. */
export default node('res_hit_animation', {}, [
  part(Skeleton, { data: asset('spine', 'gameassets/-views/main/spine/BurstFX') }),
]);
