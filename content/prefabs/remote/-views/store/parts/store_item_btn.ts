import { buy } from '../../../../kit/storeParts';

export default buy('green', 'res_2');
