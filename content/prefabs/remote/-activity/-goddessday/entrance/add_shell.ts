import { flying } from '../../../../kit/entrances';

/** A shell that energy has earned, on its way to the wheel. */
export default flying('add_shell', 'res_40');
