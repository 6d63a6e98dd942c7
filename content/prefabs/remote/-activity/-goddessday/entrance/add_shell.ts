import { earnedPoints } from '../../../../kit/entrances';

/** A shell that energy has earned, on its way to the wheel. */
export default earnedPoints('add_shell', 'res_40');
