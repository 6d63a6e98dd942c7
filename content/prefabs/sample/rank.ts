// The ranking of a pass.
import { rankScreen } from '../kit/ranks';
import { gardenRanking } from '../remote/-passCard/-mainPassCard/rank/prefab/main_rank_view';

export default rankScreen('rank', {
  ...gardenRanking,
  shown: {
    time: '5天 4时',
    people: [
      { rank: 1, name: '数着柿子', head: 'lion', value: '952', box: 1, line: '17 级' },
      { rank: 2, name: '山里有只猫', head: 'frog', value: '813', box: 2, line: '20 级' },
      { rank: 3, name: '甜甜圈', head: 'rabbit', value: '723', box: 3, line: '20 级' },
      { rank: 4, name: '拾光', head: 'fox', value: '711', box: 4, line: '20 级' },
      { rank: 5, name: '树懒先生', head: 'koala', value: '684', box: 4, line: '16 级' },
      { rank: 6, name: '橘子汽水', head: 'cat', value: '670', box: 4, line: '19 级' },
      { rank: 7, name: '草莓味的风', head: 'lion', value: '574', box: 4, line: '15 级' },
    ],
    me: { rank: 8, name: '小满', head: 'rabbit', value: '562', box: 4, line: '再得 13 枚，前进一名' },
  },
});
