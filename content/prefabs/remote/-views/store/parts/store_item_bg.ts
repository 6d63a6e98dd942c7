import { ground } from '../../../../kit/storeParts';

export default ground();
