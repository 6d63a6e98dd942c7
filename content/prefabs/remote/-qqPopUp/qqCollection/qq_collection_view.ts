import { smallDeed } from '../../../kit/reminders';

export default smallDeed('qq_collection_view', '放到桌面', '从桌面进来，就有礼物', 'home', '去添加');
