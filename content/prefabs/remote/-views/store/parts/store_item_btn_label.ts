import { buyLabel } from '../../../../kit/storeParts';

export default buyLabel({ words: '￥6', face: 'green' });
