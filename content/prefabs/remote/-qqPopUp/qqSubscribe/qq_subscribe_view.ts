import { smallDeed } from '../../../kit/reminders';

export default smallDeed('qq_subscribe_view', '订阅消息', '有好消息，我们告诉你', 'bell', '去订阅');
