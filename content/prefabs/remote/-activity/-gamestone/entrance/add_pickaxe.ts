import { earnedPoints } from '../../../../kit/entrances';

/** A pickaxe that the player has earned with energy. It moves to the cell of the event. */
export default earnedPoints('add_pickaxe', 'res_29');
