import { racer } from '../../../../../../kit/race';
import { skyFigure } from '../../../../../../kit/sky';

/** One of the five balloons; it stands on its basket. */
export default racer('player', [skyFigure('spine', 'common/spine/balloon', 'wait', { scale: 0.82 }, 'Me')], {
  at: [0, -42],
});
