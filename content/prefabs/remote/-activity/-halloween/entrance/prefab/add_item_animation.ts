import { earnedPoints } from '../../../../../kit/entrances';

/** A stick that the player has earned. It moves to the cell of the event. */
export default earnedPoints('add_item_animation', 'res_23');
