import { vipDay } from '../../../kit/vipDay';

export default vipDay('today', '12/23');
