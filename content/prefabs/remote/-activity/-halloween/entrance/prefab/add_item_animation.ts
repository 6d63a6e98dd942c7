import { flying } from '../../../../../kit/entrances';

/** A stick that merges have earned, on its way to the pot. */
export default flying('add_item_animation', 'res_23');
