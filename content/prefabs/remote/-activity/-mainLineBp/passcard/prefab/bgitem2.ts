import { rowGround, twoTracks } from '../../../../../kit/passes';

export default rowGround('bgitem2', 'odd', twoTracks);
