import { rankGroups } from '../../../../kit/rankWindows';

export default rankGroups('cup_slt_group_view', '换一组，分数会跟着你');
