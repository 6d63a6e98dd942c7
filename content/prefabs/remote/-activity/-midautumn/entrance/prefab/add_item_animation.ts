import { flying } from '../../../../../kit/entrances';

/** What a merge has brought, on its way into the bag; code sets the picture. */
export default flying('add_item_animation', 'res_36');
