import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { rankScreen } from '../../../../../kit/ranks';

const FOLDER = 'remote/-activity/-workShop/rank/prefab';

export default rankScreen('work_shop_rank_view', {
  title: '工坊排行',
  points: artOf('remote/-activity/-workShop/settle/texture').frame('res_icon'),
  row: `${FOLDER}/work_shop_rank_item`,
  assets: { prefabs: [asset('prefab', `${FOLDER}/avatar`)] },
});
