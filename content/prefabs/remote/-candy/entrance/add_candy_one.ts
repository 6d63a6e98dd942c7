import { townArt as art } from '../../../kit/candyTown';
import { earnedPoints } from '../../../kit/entrances';

/** A candy that a merge has brought, on its way into the jar. */
export default earnedPoints('add_candy_one', art.picture('sprite', 'candy', { size: [84, 84] }));
