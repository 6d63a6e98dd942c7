import { rankGroups } from '../../../../../kit/rankWindows';

export default rankGroups('work_shop_slt_group_view', '跟谁一组都行，齿轮会跟着你');
