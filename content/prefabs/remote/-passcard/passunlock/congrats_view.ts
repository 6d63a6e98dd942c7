import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../kit/art';
import { tapHint } from '../../../kit/marks';
import { ribbon } from '../../../kit/panels';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const art = artOf('remote/-passCard/trail/textures/pass');

/** Congratulates the player on reaching 30 levels of a pass. */
export default screen('congrats_view', {}, [
  node(
    'lightMask',
    { at: [0, -128], size: [1200, 1500] },
    [part(StencilMask)],
    [art.picture('juhuaguang', 'halo', { at: [0, 288], size: [1100, 1100] })],
  ),
  node(
    'friend',
    { at: [0, -20] },
    [
      part(Skeleton, {
        data: asset('spine', 'gameassets/room/spines/pass/EpisodeCompleted'),
        defaultAnimation: 'idle',
      }),
    ],
    [
      node('hero', { scale: 1.35 }, [
        part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC5'), defaultAnimation: 'NormalIdle3' }),
      ]),
    ],
  ),
  ribbon('title', '全部开花啦', { at: [0, -140] }),
  text('words', '三十朵花，一朵不少', { ...type.dim, size: 32, at: [0, -240] }),
  tapHint('点一下，接着玩', [0, -560]),
]);
