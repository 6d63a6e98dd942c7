// Packs with pickaxes for the gem mine: a small daily pack and three larger ones.
import { threePacks } from '../../../../../../kit/eventPacks';

export default {
  three_gift_pack_view: threePacks(
    'three_gift_pack_view',
    45,
    '寻宝工具铺',
    { pack: 'pack_180111', title: '一把小镐', price: '￥3', ground: 'stage_gold' },
    [
      { pack: 'pack_180112', title: '矿工小桶', price: '￥6', ground: 'stage_mint' },
      { pack: 'pack_180113', title: '寻宝木箱', price: '￥18', ground: 'stage_coral' },
      { pack: 'pack_180114', title: '满载矿车', price: '￥30', ground: 'stage_blue' },
    ],
  ),
};
