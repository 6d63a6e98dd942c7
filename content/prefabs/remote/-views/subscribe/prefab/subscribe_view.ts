import { reminderWindow } from '../../../../kit/reminders';

/** What the runtime can remind of, and a present for whoever takes all of it. */
export default reminderWindow('subscribe_view');
