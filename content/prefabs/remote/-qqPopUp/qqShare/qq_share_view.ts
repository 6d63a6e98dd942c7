import { smallDeed } from '../../../kit/reminders';

export default smallDeed('qq_share_view', '每日分享', '告诉朋友，这里有间小屋', 'megaphone', '去分享');
