import { asset } from '#engine/prefab/builder';
import { frame } from '../../../../../kit/picture';
import { rankScreen } from '../../../../../kit/ranks';

const folder = 'remote/-activity/-midautumn/rank/prefabs';

export default rankScreen('mid_atum_rank_view', {
  title: '灯火排行',
  points: frame('res_36'),
  row: `${folder}/mid_atum_rank_item`,
  assets: { prefabs: [asset('prefab', `${folder}/avatar`)] },
});
