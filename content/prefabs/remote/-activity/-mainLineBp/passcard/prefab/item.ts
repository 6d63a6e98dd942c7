import { levelRow, two } from '../../../../../kit/passes';

/** One level of the daily tasks' pass. */
export default levelRow('item', { lanes: two });
