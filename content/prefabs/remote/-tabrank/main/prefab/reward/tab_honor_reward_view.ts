import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { ribbon } from '../../../../../kit/panels';
import { text, type } from '../../../../../kit/text';
import { viewParts } from '../../../../../kit/view';

const art = artOf('remote/-tabrank/pastrank/textures/past');
const SIZE = [300, 400] as const;
const place = { ...type.number, size: 56, color: color.white, on: 'gold' } as const;

const children = [
  node('plate', { size: SIZE }, [art.sprite('plate', { size: SIZE })]),
  node('bg', { at: [0, 34], scale: 0.84 }, [
    part(Skeleton, { data: asset('spine', 'remote/-tabrank/main/spine/honor'), defaultAnimation: 'in' }),
  ]),
  ribbon('tag', '巅峰榜', { labelName: 'rank_tag_name', width: 392, at: [0, 186] }),
  node('peak_rank', {}, [], [text('peak_num', 'No.86', { ...place, at: [0, -128] })]),
  node(
    'region_rank',
    { active: false },
    [],
    [
      text('region_num', 'No.12', { ...place, at: [0, -104] }),
      text('prev_name', '', { ...type.name, color: color.gold9, at: [0, -158], width: 250 }),
    ],
  ),
];

/** A title that the player has won in the league, such as place 86 in the peak list. */
export default node('tab_honor_reward_view', { size: SIZE }, viewParts(children), children);
