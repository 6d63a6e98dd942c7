import { waitCell } from '../../../../../kit/timedOrders';

export default waitCell('chef_limited_order_task_wait', { early: '提前开工', soon: '就要开工' });
