import { choiceRow } from '../../../../kit/leagueParts';

export default choiceRow('tab_honor_item', 'honorLabel');
