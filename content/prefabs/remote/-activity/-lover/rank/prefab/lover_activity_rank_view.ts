import { asset } from '#engine/prefab/builder';
import { frame } from '../../../../../kit/picture';
import { rankScreen } from '../../../../../kit/ranks';

const folder = 'remote/-activity/-lover/rank/prefab';

export default rankScreen('lover_activity_rank_view', {
  title: '爱心排行',
  points: frame('heart'),
  row: `${folder}/lover_activity_rank_item`,
  assets: { prefabs: [asset('prefab', `${folder}/avatar`)] },
});
