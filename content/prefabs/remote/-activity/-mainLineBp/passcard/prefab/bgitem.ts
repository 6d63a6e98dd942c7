import { rowGround, twoTracks } from '../../../../../kit/passes';

export default rowGround('bgitem', 'even', twoTracks);
