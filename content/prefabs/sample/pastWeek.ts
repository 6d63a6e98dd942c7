// The results of last week's league.
import { pastWeek } from '../kit/pastWeek';

export default pastWeek(
  'pastWeek',
  [
    { name: '数着柿子', head: 'lion', stars: '12W' },
    { name: '山里有只猫', head: 'frog', stars: '98210' },
    { name: '甜甜圈', head: 'rabbit', stars: '95407' },
  ],
  [
    { range: '4-50', stars: '61230', heads: ['fox', 'koala', 'cat'] },
    { range: '51-100', stars: '40118', heads: ['bear', 'pig', 'dog', 'panda'] },
    { range: '101-1000', stars: '8042', heads: ['rabbit', 'lion', 'frog', 'cat', 'fox'] },
  ],
);
