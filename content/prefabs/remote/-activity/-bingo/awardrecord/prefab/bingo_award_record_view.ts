import { prizeBook } from '../../../../../kit/prizeBook';

export default prizeBook('bingo_award_record_view', { title: '中奖记录', rows: 5 });
