import { rankGroups } from '../../../../kit/rankWindows';

export default rankGroups('buttly_slt_group_view', '跟谁一组都行，蝴蝶会跟着你');
