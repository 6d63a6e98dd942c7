import { racer } from '../../../../../../kit/race';
import { skyArt, skyFigure } from '../../../../../../kit/sky';

/** One of the five balloons, with the medal of its place. */
export default racer(
  'player',
  [skyFigure('spine', 'common/spine/balloon', 'wait', { scale: 0.82 }, 'Me')],
  { at: [0, -42] },
  [skyArt.picture('rank', 'medal_1', { at: [-44, -12], scale: 0.5, active: false })],
);
