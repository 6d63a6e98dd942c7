import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The cloud over a piece of furniture that is being built. */
export default node(
  'build_animation',
  {},
  [],
  [node('spine', {}, [part(Skeleton, { data: asset('spine', 'remote/-roombuildanim/normal/spine/build') })])],
);
