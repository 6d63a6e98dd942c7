import { asset } from '#engine/prefab/builder';
import { frame } from '../../../../../kit/picture';
import { rankScreen } from '../../../../../kit/ranks';

const folder = 'remote/-activity/-bingo/passRank/prefab';

export default rankScreen('bingo_rank_view', {
  title: '宾果排行',
  points: frame('res_41'),
  row: `${folder}/bingo_rank_item`,
  assets: { prefabs: [asset('prefab', `${folder}/avatar`)] },
});
