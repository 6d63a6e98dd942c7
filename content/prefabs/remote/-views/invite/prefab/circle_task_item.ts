import { clubTask } from '../../../../kit/invitation';

export default clubTask('circle_task_item');
