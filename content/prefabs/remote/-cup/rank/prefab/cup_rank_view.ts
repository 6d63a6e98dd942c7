import { asset } from '#engine/prefab/builder';
import { adaptToCup, firstCupPoint } from '../../../../kit/cups';
import { rankScreen } from '../../../../kit/ranks';

const FOLDER = 'remote/-cup/rank/prefab';

export default adaptToCup(
  rankScreen('cup_rank_view', {
    title: '杯赛排行',
    points: firstCupPoint,
    row: `${FOLDER}/cup_rank_item`,
    assets: { prefabs: [asset('prefab', `${FOLDER}/avatar`)] },
  }),
);
