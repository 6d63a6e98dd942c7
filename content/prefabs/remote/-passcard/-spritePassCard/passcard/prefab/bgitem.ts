import { climbRows } from '../../../../../kit/climb';

export default climbRows().bgitem;
