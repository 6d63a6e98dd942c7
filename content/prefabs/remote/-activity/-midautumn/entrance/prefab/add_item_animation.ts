import { earnedPoints } from '../../../../../kit/entrances';

/** An item for the mini board that a merge has brought. It moves into the bag, and code sets its picture. */
export default earnedPoints('add_item_animation', 'res_36');
