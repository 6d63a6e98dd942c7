import { choiceRow } from '../../../../kit/leagueParts';

export default choiceRow('tab_select_city_item', 'regionLabel');
