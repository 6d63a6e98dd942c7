import { rankGroups } from '../../../../kit/rankWindows';

export default rankGroups('pet_slt_group_view', '跟谁一组都行，喂过的小鱼干都算');
