import { earnedPoints } from '../../../../kit/entrances';

/** A shell that the player has earned with energy. It moves to the cell of the event. */
export default earnedPoints('add_shell', 'res_40');
