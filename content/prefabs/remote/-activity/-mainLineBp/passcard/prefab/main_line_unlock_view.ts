import { newTasks } from '../../../../../kit/newDay';

/** The window with the new tasks, shown after 5 o'clock in the morning. */
export default newTasks('main_line_unlock_view');
