import { rankGroups } from '../../../../../kit/rankWindows';

export default rankGroups('lover_activity_slt_group_view', '跟谁一组都行，爱心会跟着你');
