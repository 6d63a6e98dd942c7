import { rowGround, two } from '../../../../../kit/passes';

export default rowGround('bgitem', 'even', two);
