import { reminderQuestion } from '../../kit/reminders';

/** The window that asks the player to allow reminders, one kind with each tap. */
export default reminderQuestion('dy_subscribe_view');
