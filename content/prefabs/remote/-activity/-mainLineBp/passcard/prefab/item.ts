import { levelRow, twoTracks } from '../../../../../kit/passes';

/** One level of the daily tasks' pass. */
export default levelRow('item', { tracks: twoTracks });
