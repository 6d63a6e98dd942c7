import { newTasks } from '../../../../../kit/newDay';

/** At five in the morning: the new tasks. */
export default newTasks('main_line_unlock_view');
