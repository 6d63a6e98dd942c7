import { tier } from '../../../../../kit/pastWeek';

export default tier();
