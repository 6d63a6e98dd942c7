import { reminderQuestion } from '../../kit/reminders';

/** The window that asks the player to allow reminders. Its button asks for one kind of reminder at a time. */
export default reminderQuestion('dy_subscribe_view');
