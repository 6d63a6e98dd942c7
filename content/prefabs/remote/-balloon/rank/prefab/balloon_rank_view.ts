import { asset } from '#engine/prefab/builder';
import { boardFrame } from '../../../../kit/cells';
import { rankScreen } from '../../../../kit/ranks';

const FOLDER = 'remote/-balloon/rank/prefab';

export default rankScreen('balloon_rank_view', {
  title: '气球排行',
  points: boardFrame('balloon'),
  row: `${FOLDER}/balloon_rank_item`,
  assets: { prefabs: [asset('prefab', `${FOLDER}/avatar`)] },
});
