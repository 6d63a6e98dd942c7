// Packs with shells for the wheel of the shell event: a small daily pack and three larger ones.
import { threePacks } from '../../../../../../kit/eventPacks';

export default {
  three_gift_pack_view: threePacks(
    'three_gift_pack_view',
    55,
    '贝壳小铺',
    { pack: 'pack_180155', title: '一捧贝壳', price: '￥3', ground: 'stage_gold' },
    [
      { pack: 'pack_180156', title: '贝壳小桶', price: '￥6', ground: 'stage_mint' },
      { pack: 'pack_180157', title: '人鱼的箱子', price: '￥18', ground: 'stage_coral' },
      { pack: 'pack_180158', title: '满船贝壳', price: '￥30', ground: 'stage_blue' },
    ],
  ),
};
