import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The light effect over a finished piece of furniture. */
export default node(
  'room_object_complete_animation',
  {},
  [],
  [node('spine', {}, [part(Skeleton, { data: asset('spine', 'gameassets/roomshared-2/spine/complete') })])],
);
