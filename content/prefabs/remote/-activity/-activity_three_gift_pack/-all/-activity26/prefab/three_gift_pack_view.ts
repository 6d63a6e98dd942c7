// Packs for the event with the pass of the main board: a small daily pack and three larger ones.
import type { NodeDraft } from '#engine/prefab/builder';
import { threePacks } from '../../../../../../kit/eventPacks';

type Goods = readonly [readonly NodeDraft[], readonly NodeDraft[], readonly NodeDraft[], readonly NodeDraft[]];

export const flowers = (name: string, filled = false, [a, b, c, d]: Goods = [[], [], [], []]): NodeDraft =>
  threePacks(
    name,
    26,
    '花店开张',
    { pack: 'pack_180101', title: '一枝花', price: '￥3', ground: 'stage_coral', goods: a },
    [
      { pack: 'pack_180102', title: '小花束', price: '￥6', ground: 'stage_blue', goods: b },
      { pack: 'pack_180103', title: '大花束', price: '￥18', ground: 'stage_plum', goods: c },
      { pack: 'pack_180104', title: '一车鲜花', price: '￥30', ground: 'stage_gold', goods: d },
    ],
    filled,
  );

export default { three_gift_pack_view: flowers('three_gift_pack_view') };
