import { boardBar } from '../../../../../kit/boardBar';
import { machinePanel } from '../../../../../kit/machines';

/** The bar below the board of the chef event, which also describes the selected machine. */
export default boardBar('回家', machinePanel());
