import { movedTask } from '../../../../../kit/floating';

export default movedTask('main_bp_achieve_task_item');
