// The latest rewards of an event.
import { prizeBook } from '../kit/prizeBook';

export default prizeBook('prize_book', {
  title: '中奖记录',
  prizes: [
    { name: '体力', time: '3.8  09:05', things: [['res_1', '×608']], special: true },
    { name: '钻石', time: '3.8  09:02', things: [['res_2', '×20']] },
    {
      time: '3.7  21:40',
      special: true,
      things: [
        ['res_1', '×30'],
        ['res_2', '×5'],
        ['res_3', '×100'],
      ],
    },
    { name: '体力', time: '3.7  21:38', things: [['res_1', '']] },
  ],
});
