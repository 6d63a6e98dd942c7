import { taskRow } from '../../../../../kit/daily';

export default taskRow('taskItem');
