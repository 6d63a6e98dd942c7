import { spaceFigure } from '../../../../kit/space';

/** The animation that covers the page during a page change. */
export default spaceFigure('loading', 'zhuanchang', '');
