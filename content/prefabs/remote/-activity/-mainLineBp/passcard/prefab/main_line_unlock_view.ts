import { newTasks } from '../../../../../kit/newDay';

/** The window with the new daily tasks. */
export default newTasks('main_line_unlock_view');
