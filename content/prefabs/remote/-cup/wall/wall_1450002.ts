import { cupWall } from '../../../kit/cupWall';

export default cupWall('1450002');
