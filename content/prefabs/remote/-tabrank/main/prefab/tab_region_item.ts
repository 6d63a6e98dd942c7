import { choiceRow } from '../../../../kit/leagueParts';

export default choiceRow('tab_region_item', 'regionLabel');
