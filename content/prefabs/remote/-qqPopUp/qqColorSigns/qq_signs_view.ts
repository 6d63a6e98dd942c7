import { smallDeed } from '../../../kit/reminders';

export default smallDeed('qq_signs_view', '点亮彩签', '加到彩签，常来坐坐', 'heart', '去添加');
