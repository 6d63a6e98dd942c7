import { levelRow } from '../../../../../kit/passes';

/** One level of the pass. */
export default levelRow('item');
