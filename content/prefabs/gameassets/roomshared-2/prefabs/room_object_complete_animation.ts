import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The light effect over a piece of furniture, such as after it was built. */
export default node(
  'room_object_complete_animation',
  {},
  [],
  [node('spine', {}, [part(Skeleton, { data: asset('spine', 'gameassets/roomshared-2/spine/complete') })])],
);
