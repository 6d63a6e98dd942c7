import { earnedPoints } from '../../../../../kit/entrances';

/** A stick that merges have earned, on its way to the pot. */
export default earnedPoints('add_item_animation', 'res_23');
