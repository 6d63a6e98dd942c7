import { rowGround } from '../../../../../kit/passes';

export default rowGround('bgitem2', 'odd');
