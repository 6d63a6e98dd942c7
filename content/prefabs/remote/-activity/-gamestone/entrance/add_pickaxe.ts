import { earnedPoints } from '../../../../kit/entrances';

/** A pickaxe that energy has earned, on its way to the mine. */
export default earnedPoints('add_pickaxe', 'res_29');
