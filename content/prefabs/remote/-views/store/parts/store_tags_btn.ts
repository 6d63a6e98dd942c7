import { renew } from '../../../../kit/storeParts';

export default renew('30');
