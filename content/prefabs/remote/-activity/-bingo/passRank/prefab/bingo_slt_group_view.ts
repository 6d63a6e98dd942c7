import { rankGroups } from '../../../../../kit/rankWindows';

export default rankGroups('bingo_slt_group_view', '跟谁一组都行，宾果币会跟着你');
