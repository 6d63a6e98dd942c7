import { rowGround } from '../../../../../kit/passes';

export default rowGround('bgitem', 'even');
