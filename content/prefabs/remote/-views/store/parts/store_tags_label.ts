import { clock } from '../../../../kit/storeParts';

export default clock('00:00:00');
