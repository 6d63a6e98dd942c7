import { reminderQuestion } from '../../kit/reminders';

/** The window that asks for one reminder with each tap. */
export default reminderQuestion('dy_subscribe_view');
