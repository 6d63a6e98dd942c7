import { signCell } from '../../../../kit/zodiac';

export default signCell('zodiac');
