import { node } from '#engine/prefab/builder';
import { lookUp } from '../../../../kit/cells';
import { chip } from '../../../../kit/marks';

const children = [chip('time', '09:59', { width: 76, height: 30, at: [-82, 16], scale: 0.88, labelName: 'left_time' })];

/** The remaining time of the lucky cat. */
export default node('task_fortunate_cat_text', {}, [lookUp(children)], children);
