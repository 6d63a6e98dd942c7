import { boardBar } from '../../../kit/boardBar';

export default boardBar('小屋');
