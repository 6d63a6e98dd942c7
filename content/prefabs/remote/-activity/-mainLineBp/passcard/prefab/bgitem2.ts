import { rowGround, two } from '../../../../../kit/passes';

export default rowGround('bgitem2', 'odd', two);
