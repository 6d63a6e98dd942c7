import { boardBar } from '../../../../../kit/boardBar';
import { machinePanel } from '../../../../../kit/machines';

/** The bar below the kitchen's board, which also speaks of machines. */
export default boardBar('回家', machinePanel());
