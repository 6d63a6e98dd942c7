import { asset } from '#engine/prefab/builder';
import { boardFrame } from '../../../../kit/cells';
import { rankScreen } from '../../../../kit/ranks';

const FOLDER = 'remote/-butterfly/rank/prefab';

export default rankScreen('buttly_rank_view', {
  title: '蝴蝶排行',
  points: boardFrame('butterfly/whole'),
  row: `${FOLDER}/buttly_rank_item`,
  assets: { prefabs: [asset('prefab', `${FOLDER}/avatar`)] },
});
