import { rankGroups } from '../../../../../kit/rankWindows';

export default rankGroups('mid_atum_slt_group_view', '跟谁一组都行，攒的灯火会跟着你');
