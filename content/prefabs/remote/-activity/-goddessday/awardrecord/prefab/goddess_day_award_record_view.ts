import { artOf } from '../../../../../kit/art';
import { prizeBook } from '../../../../../kit/prizeBook';

const signs = artOf('remote/-activity/-goddessday/common-2/texture');

export default prizeBook('goddess_day_award_record_view', { title: '转到的奖品', signs: signs.atlas });
