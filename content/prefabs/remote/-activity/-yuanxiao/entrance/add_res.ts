import { flying } from '../../../../kit/entrances';

/** Dough that energy has earned, on its way to the kitchen. */
export default flying('add_res', 'res_39');
