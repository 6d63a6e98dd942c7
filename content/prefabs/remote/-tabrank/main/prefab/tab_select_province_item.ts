import { choiceRow } from '../../../../kit/leagueParts';

export default choiceRow('tab_select_province_item', 'regionLabel');
