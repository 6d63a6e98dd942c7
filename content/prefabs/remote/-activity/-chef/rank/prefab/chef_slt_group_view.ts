import { rankGroups } from '../../../../../kit/rankWindows';

export default rankGroups('chef_slt_group_view', '跟谁一组都行，厨师帽会跟着你');
