import { asset } from '#engine/prefab/builder';
import { frame } from '../../../../../kit/picture';
import { rankScreen } from '../../../../../kit/ranks';

const folder = 'remote/-activity/-yuanxiao/rank/prefabs';

export default rankScreen('yuan_xiao_rank_view', {
  title: '汤圆排行',
  points: frame('res_39'),
  row: `${folder}/yuan_xiao_rank_item`,
  assets: { prefabs: [asset('prefab', `${folder}/avatar`)] },
});
