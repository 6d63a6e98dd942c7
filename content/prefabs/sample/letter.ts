// A letter with three rewards.
import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { letter } from '../kit/mail';
import { frame } from '../kit/picture';

export default letter('letter', {
  title: '谢谢你，邻居',
  content: '你搬来一个星期了，灯亮着，客人也多了。\n\n大家凑了一份小礼物，放在你门口。\n\n              糯米和大家',
  rewards: [
    { icon: frame('res_1'), amount: 50 },
    { icon: frame('res_2'), amount: 20 },
    {
      icon: asset('spriteFrame', atlasFrame('remote/-merge/init/icon_merge_items', 'gift/item_gift_1f4ec')),
      amount: 1,
    },
  ],
});
