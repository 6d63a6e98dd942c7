import { racer } from '../../../../kit/race';
import { spaceFigure } from '../../../../kit/space';

/** A ship in the space race. */
export default racer(
  'player',
  [spaceFigure('spine', 'ship', 'idle1', {}, 'White'), spaceFigure('warter_spine', 'splash', '', { active: false })],
  { at: [0, -52] },
);
