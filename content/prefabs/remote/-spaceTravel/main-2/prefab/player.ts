import { racer } from '../../../../kit/race';
import { spaceFigure } from '../../../../kit/space';

/** One of the five ships; it stands on its place. */
export default racer(
  'player',
  [spaceFigure('spine', 'ship', 'idle1', {}, 'White'), spaceFigure('warter_spine', 'splash', '', { active: false })],
  { at: [0, -52] },
);
