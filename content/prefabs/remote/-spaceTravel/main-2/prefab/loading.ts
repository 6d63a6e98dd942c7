import { spaceFigure } from '../../../../kit/space';

/** Covers the page while it turns to another one. */
export default spaceFigure('loading', 'zhuanchang', '');
