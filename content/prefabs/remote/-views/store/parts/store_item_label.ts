import { label } from '../../../../kit/storeParts';

export default label('×1', '剩余:1');
