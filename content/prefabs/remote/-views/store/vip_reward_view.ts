import { vipDays } from '../../../kit/vipDays';

export default vipDays('vip_reward_view', false);
