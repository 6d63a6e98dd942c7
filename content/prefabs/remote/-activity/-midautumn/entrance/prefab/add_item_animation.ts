import { earnedPoints } from '../../../../../kit/entrances';

/** An item for the mini board. It moves to the cell of the event, and code sets its picture. */
export default earnedPoints('add_item_animation', 'res_36');
