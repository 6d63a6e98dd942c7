import { earnedPoints } from '../../../../kit/entrances';

/** Dough that the player has earned with energy. It moves to the cell of the event. */
export default earnedPoints('add_res', 'res_39');
