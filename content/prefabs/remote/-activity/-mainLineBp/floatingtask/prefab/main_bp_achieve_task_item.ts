import { taskProgress } from '../../../../../kit/floating';

export default taskProgress('main_bp_achieve_task_item');
