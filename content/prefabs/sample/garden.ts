// The ranking of a pass, with the first three players on a podium.
import { leaderboard } from '../kit/leaderboard';

export default leaderboard('garden', {
  people: [
    { rank: 1, name: '数着柿子', head: 'lion', value: '952' },
    { rank: 2, name: '山里有只猫', head: 'frog', value: '813' },
    { rank: 3, name: '甜甜圈', head: 'rabbit', value: '723' },
    { rank: 4, name: '拾光', head: 'fox', value: '711', line: '20 级' },
    { rank: 5, name: '树懒先生', head: 'koala', value: '684', line: '16 级' },
    { rank: 6, name: '橘子汽水', head: 'cat', value: '670', line: '19 级' },
    { rank: 7, name: '草莓味的风', head: 'lion', value: '574', line: '15 级' },
    { rank: 8, name: '毛豆妈妈', head: 'dog', value: '562', line: '15 级' },
  ],
  me: { rank: 12, name: '小满', head: 'rabbit', value: '431', line: '再得 13 枚，前进一名' },
});
