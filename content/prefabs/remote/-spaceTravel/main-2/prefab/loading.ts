import { spaceFigure } from '../../../../kit/space';

/** The transition between the race and the map of the planets. */
export default spaceFigure('loading', 'zhuanchang', '');
