import { rankGroups } from '../../../../../kit/rankWindows';

export default rankGroups('goddess_day_slt_group_view', '跟谁一组都行，贝壳会跟着你');
