// Packs of the riverside event: a small daily pack and three larger ones.
import { threePacks } from '../../../../../../kit/eventPacks';

export default {
  three_gift_pack_view: threePacks(
    'three_gift_pack_view',
    50,
    '约会礼包',
    { pack: 'pack_180161', title: '一枝玫瑰', price: '￥3', ground: 'stage_coral' },
    [
      { pack: 'pack_180162', title: '甜心小盒', price: '￥6', ground: 'stage_mint' },
      { pack: 'pack_180163', title: '约会提篮', price: '￥18', ground: 'stage_gold' },
      { pack: 'pack_180164', title: '满车玫瑰', price: '￥30', ground: 'stage_plum' },
    ],
  ),
};
