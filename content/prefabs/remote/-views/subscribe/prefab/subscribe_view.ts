import { reminderWindow } from '../../../../kit/reminders';

/** The window with all reminders, and the reward for subscribing to all of them. */
export default reminderWindow('subscribe_view');
