import { twoTrackRows } from '../../../../../kit/twoTracks';

export default twoTrackRows();
