import { asset } from '#engine/prefab/builder';
import { frame } from '../../../../../kit/picture';
import { type RankScreen, rankScreen } from '../../../../../kit/ranks';

const folder = 'remote/-passCard/-mainPassCard/rank/prefab';

export const gardenRanking: RankScreen = {
  title: '花徽章排行',
  points: frame('res_15'),
  row: `${folder}/main_rank_item`,
  assets: { prefabs: [asset('prefab', `${folder}/avatar`)] },
};

export default rankScreen('main_rank_view', gardenRanking);
