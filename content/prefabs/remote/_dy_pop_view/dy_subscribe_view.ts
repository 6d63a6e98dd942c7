import { reminderQuestion } from '../../kit/reminders';

/** Asks for one reminder with each tap. */
export default reminderQuestion('dy_subscribe_view');
