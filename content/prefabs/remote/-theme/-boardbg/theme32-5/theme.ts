import { ground } from '../../../../kit/ground';

export default ground('theme32');
