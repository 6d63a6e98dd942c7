import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { eventWindow } from '../../../../../kit/event';

const art = artOf('remote/-activity/-bingo/main/textures/texture');

export default eventWindow('bingo_open_view', {
  title: '宾果小铺',
  stage: [
    node('keeper', { at: [-176, -118], scale: 0.9 }, [
      part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC10'), defaultAnimation: 'NormalIdle1' }),
    ]),
    art.picture('sheet', 'card', { at: [78, 4], scale: 0.76 }),
    art.picture('seven', 'icon_1_1', { at: [-8, 20], scale: 0.86, angle: -6 }),
    art.picture('crown', 'icon_2_1', { at: [78, 20], scale: 0.86 }),
    art.picture('gem', 'icon_3_1', { at: [164, 20], scale: 0.86, angle: 6 }),
  ],
  words: '花体力会带来宾果券。\n换成宾果币，来刮一张卡！',
  go: '去合成',
});
