import { waitCell } from '../../../../kit/timedOrders';

export default waitCell('workshop_task_wait_view', { early: '提前开工', soon: '就要开工' });
