import { earnedPoints } from '../../../../../kit/entrances';

/** What a merge has brought, on its way into the bag; code sets the picture. */
export default earnedPoints('add_item_animation', 'res_36');
