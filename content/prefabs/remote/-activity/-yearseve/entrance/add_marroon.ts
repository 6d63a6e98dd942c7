import { flying } from '../../../../kit/entrances';
import { whip } from '../../../../kit/zodiac';

/** A banger that energy has earned, on its way to the whip. */
export default flying('add_marroon', whip.picture('sprite', 'banger'));
