// The window with the new daily tasks.
import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { newTasks } from '../kit/newDay';

export default newTasks(
  'newDay',
  [
    { detail: 3, words: '完成 22 个订单', goal: 22, points: 20 },
    { detail: 2, words: '订单里得到 105 颗星星', goal: 105, points: 20 },
    { detail: 1, words: '用掉 150 点体力', goal: 150, points: 15 },
    {
      kind: 1,
      detail: 5,
      words: '合成 3 个郁金香',
      goal: 3,
      points: 10,
      thing: asset('spriteFrame', atlasFrame('remote/-merge/init/icon_merge_items', 'garden/item_garden_1f337')),
    },
    { detail: 4, words: '用掉 10 颗钻石', goal: 10, points: 10 },
    { kind: 2, isLocked: true },
  ],
  '23:58:12',
);
