import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** An earned star that moves to the cell of the event. */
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
