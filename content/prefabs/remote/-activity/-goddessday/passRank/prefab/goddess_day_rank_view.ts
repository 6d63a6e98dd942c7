import { asset } from '#engine/prefab/builder';
import { frame } from '../../../../../kit/picture';
import { rankScreen } from '../../../../../kit/ranks';

const folder = 'remote/-activity/-goddessday/passRank/prefab';

export default rankScreen('goddess_day_rank_view', {
  title: '贝壳排行',
  points: frame('res_40'),
  row: `${folder}/goddess_day_rank_item`,
  assets: { prefabs: [asset('prefab', `${folder}/avatar`)] },
});
