import { rankGroups } from '../../../../../kit/rankWindows';

export default rankGroups('yuan_xiao_slt_group_view', '跟谁一组都行，攒的面团会跟着你');
