import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { eventWindow } from '../../../../../kit/event';
import { icon } from '../../../../../kit/picture';

const art = artOf('remote/-activity/-workShop/settle/texture');

const helper = (skin: string, x: number, scale: readonly [number, number]): NodeDraft =>
  node(`helper_${skin}`, { at: [x, -92], scale }, [
    part(Skeleton, {
      data: asset('spine', 'remote/-activity/-workShop/npc-2/JLGF-npc'),
      defaultAnimation: 'idle',
      skin,
    }),
  ]);

export default eventWindow('work_shop_activity_open_view', {
  title: '手作工坊',
  stage: [
    art.picture('wall', 'wall'),
    art.picture('cog_left', 'res_icon', { at: [0, 72], scale: 0.74 }),
    art.picture('cog_right', 'res_icon', { at: [34, 40], scale: 0.46, angle: 22 }),
    helper('A', -136, [0.86, 0.86]),
    helper('F', 136, [-0.86, 0.86]),
    art.picture('bench', 'bench', { at: [0, -74] }),
    icon('alarm', 84, { at: [0, -12] }, 'clock'),
  ],
  words: '铃一响就开工：十五分钟里，\n篮子不用歇，订单接不停！',
  go: '去看看',
});
