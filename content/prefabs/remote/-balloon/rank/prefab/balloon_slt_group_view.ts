import { rankGroups } from '../../../../kit/rankWindows';

export default rankGroups('balloon_slt_group_view', '跟谁一组都行，气球会跟着你');
