import { timedOrder } from '../../../../../kit/timedOrders';

export default timedOrder('chef_limited_order_task_bottom');
