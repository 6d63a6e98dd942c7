import { earnedPoints } from '../../../../kit/entrances';

/** Dough that energy has earned, on its way to the kitchen. */
export default earnedPoints('add_res', 'res_39');
