import { townArt as art } from '../../../kit/candyTown';
import { earnedPoints } from '../../../kit/entrances';

/** A candy that the player has earned. It moves to the cell of the event. */
export default earnedPoints('add_candy_one', art.picture('sprite', 'candy', { size: [84, 84] }));
