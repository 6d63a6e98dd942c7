import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** A star that was earned, on its way to the path; code turns it by its parent. */
export default node(
  'dream_star',
  {},
  [],
  [
    node('star', { at: [1.5, 11] }, [
      part(Skeleton, { data: asset('spine', 'remote/-activity/-dream/entrance/xingyuan'), loop: false }),
    ]),
  ],
);
