import { bankTask } from '../../../kit/bankTask';

export default bankTask('bank_task_view');
