import { levelRow, twoTracks } from '../../../../../kit/passes';

/** A level of the daily tasks' pass. */
export default levelRow('item', { tracks: twoTracks });
