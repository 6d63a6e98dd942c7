import { icon } from '../../../../kit/picture';
import { shown } from '../../../../kit/storeParts';

export default shown(icon('icon', 128));
