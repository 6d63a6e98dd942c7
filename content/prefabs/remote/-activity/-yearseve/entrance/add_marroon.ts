import { earnedPoints } from '../../../../kit/entrances';
import { whipArt } from '../../../../kit/zodiac';

/** A firecracker that the player has earned with energy. It moves to the cell of the event. */
export default earnedPoints('add_marroon', whipArt.picture('sprite', 'banger'));
