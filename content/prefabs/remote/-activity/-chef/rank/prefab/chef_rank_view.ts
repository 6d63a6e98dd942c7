import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { rankScreen } from '../../../../../kit/ranks';

const FOLDER = 'remote/-activity/-chef/rank/prefab';

export default rankScreen('chef_rank_view', {
  title: '厨神排行',
  points: artOf('remote/-activity/-chef/textures/chef').frame('icon_hat'),
  row: `${FOLDER}/chef_rank_item`,
  assets: { prefabs: [asset('prefab', `${FOLDER}/avatar`)] },
});
