import { flying } from '../../../../kit/entrances';

/** A pickaxe that energy has earned, on its way to the mine. */
export default flying('add_pickaxe', 'res_29');
