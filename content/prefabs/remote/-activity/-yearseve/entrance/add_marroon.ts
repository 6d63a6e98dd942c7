import { earnedPoints } from '../../../../kit/entrances';
import { whipArt } from '../../../../kit/zodiac';

/** A banger that energy has earned, on its way to the whip. */
export default earnedPoints('add_marroon', whipArt.picture('sprite', 'banger'));
