import { rankGroups } from '../../../../../kit/rankWindows';

export default rankGroups('main_slt_group_view', '跟谁一组都行，花徽章会跟着你');
